/*
 * Adds two sections of custom fields to the main church and returns the stored fields by name, so
 * that other demo code can fill them in without searching. A small helper turns short parts into
 * full records and numbers them as it goes, so the order of the calls is the order of the fields.
 */
import { ControlType, MemberFieldKey, SectionType } from '@app/core/enums/enums';
import { Store } from '../framework/store';
import { CustomField, customFields, fieldSections } from '../people/member-fields';
import { DemoChurches } from './churches';

/** The church's own fields, one of every kind. */
export interface DemoFields {
  size: CustomField;
  serving: CustomField;
  transport: CustomField;
  pickUp: CustomField;
  allergies: CustomField;
  choirYears: CustomField;
  firstVisit: CustomField;
  consent: CustomField;
  emergencyName: CustomField;
}

/**
 * The last two aren't stored as they stand: `add` turns the options into numbered list values and
 * the condition into JSON text.
 */
type FieldParts = Pick<CustomField, 'Alias' | 'ControlType' | 'ColumnKey'> & { options?: string[]; condition?: object };

export function addFields(store: Store, { church }: DemoChurches): DemoFields {
  const section = (Title: string, Column: number) =>
    store.add(fieldSections, { AccountId: church.Id, ChurchServiceId: 0, Title, Description: '', Order: 0, Column });
  const churchLife = section('Church Life', 1);
  const emergency = section('In an Emergency', 2);
  // Runs on across both sections: Church Life takes 0 to 5, and the emergency fields go on with 6
  // to 8.
  let order = 0;
  // Keys of options count from 1 but their display order from 0, so 'Needs a lift' has key 2 and
  // order 1. A field without options gets an empty list.
  const add = (sectionId: number, { options = [], condition, ...field }: FieldParts) =>
    store.add(customFields, {
      ...field,
      SectionId: sectionId,
      SectionType: SectionType.Custom,
      MemberFieldListValues: options.map((Value, index) => ({ Key: index + 1, Value, DisplayOrder: index })),
      Order: order++,
      IsShown: true,
      IsMandatory: false,
      ExtraOptions: condition ? JSON.stringify(condition) : null,
    });

  const text = { ControlType: ControlType.TextField, ColumnKey: MemberFieldKey.TextField };
  // Stored ahead of the others because the condition of the pick-up place needs its id. Option 2
  // there is the key of 'Needs a lift', so a new order of these options would change the meaning
  // of the condition.
  const transport = add(churchLife.Id, {
    Alias: 'Way to Church',
    ControlType: ControlType.RadioGroup,
    ColumnKey: MemberFieldKey.RadioGroup,
    options: ['Comes alone', 'Needs a lift'],
  });
  // The properties are evaluated from top to bottom, and each call takes the next number, so
  // moving one here also moves the field.
  return {
    transport,
    pickUp: add(churchLife.Id, {
      ...text,
      Alias: 'Pick-up Place',
      condition: { conditions: [{ field: transport.Id, option: 2 }] },
    }),
    serving: add(churchLife.Id, {
      Alias: 'Would Like to Serve In',
      ControlType: ControlType.CheckboxGroup,
      ColumnKey: MemberFieldKey.CheckboxGroup,
      options: ['Welcome team', 'Music', 'Kitchen', 'Children', 'Technology'],
    }),
    size: add(churchLife.Id, {
      Alias: 'T-Shirt Size',
      ControlType: ControlType.Select,
      ColumnKey: MemberFieldKey.Select,
      options: ['S', 'M', 'L', 'XL'],
    }),
    choirYears: add(churchLife.Id, {
      Alias: 'Years in the Choir',
      ControlType: ControlType.Numbers,
      ColumnKey: MemberFieldKey.Numbers,
    }),
    firstVisit: add(churchLife.Id, {
      Alias: 'First Visit',
      ControlType: ControlType.DateField,
      ColumnKey: MemberFieldKey.DateField,
    }),
    emergencyName: add(emergency.Id, { ...text, Alias: 'Call' }),
    allergies: add(emergency.Id, { Alias: 'Allergies', ControlType: ControlType.TextArea, ColumnKey: MemberFieldKey.TextArea }),
    consent: add(emergency.Id, {
      Alias: 'Consent Form',
      ControlType: ControlType.FileUploader,
      ColumnKey: MemberFieldKey.FileUploader,
    }),
  };
}
