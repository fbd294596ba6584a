import { CONTROL_KINDS } from '@app/core/enums/control-kinds';
import { ControlType, MemberFieldKey } from '@app/core/enums/enums';
import { writeCondition } from '@app/shared/custom-fields/field-condition';
import { answerType } from './profile-fields';
import { Form, FormField } from './records';

export interface FieldSketch {
  label: string;
  control: ControlType;
  /** The standard field of the profile that it stands for. */
  profile?: MemberFieldKey;
  required?: boolean;
  options?: string[];
  /** The label of an earlier field and, unless any answer will do, the text of one of its options. */
  shownIf?: [label: string, option?: string];
}

/** For demo records and tests: `addForm(store, church.Id, { Name, ...sketchedFields([…]) })`. Fields and options count from 1. */
export function sketchedFields(sketches: FieldSketch[]): Pick<Form, 'Fields' | 'LastPartId'> {
  const Fields: FormField[] = [];
  for (const { label, control, profile, required = false, options = [], shownIf } of sketches) {
    const source = shownIf && Fields.find(({ Alias }) => Alias === shownIf[0]);
    const option = source?.FormFieldOptions.find(({ Value }) => Value === shownIf?.[1])?.Id ?? 0;
    Fields.push({
      Id: Fields.length + 1,
      Alias: label,
      DisplayOrder: Fields.length,
      FormFieldOptions: options.map((Value, index) => ({ Id: index + 1, Value })),
      IsRequired: required,
      ExtraOptions: source ? writeCondition({ conditions: [{ field: source.Id, option }] }) : null,
      MemberField: profile ?? CONTROL_KINDS[control].formKey!,
      ControlType: control,
      EntryTypeId: answerType(control),
      ChurchServiceMemberFieldId: profile ?? 0,
    });
  }
  return { Fields, LastPartId: Math.max(Fields.length, ...sketches.map(({ options = [] }) => options.length)) };
}
