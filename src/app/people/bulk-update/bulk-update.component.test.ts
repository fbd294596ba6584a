import { Subject } from 'rxjs';
import { ControlType, MemberEntryType, MemberFieldKey } from '@app/core/enums/enums';
import type { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { settle } from '@app/core/testing/data-layer';
import { openDialog } from '@app/core/testing/open-dialog';
import { BulkUpdateComponent } from './bulk-update.component';
import { type BulkUpdateField, toFieldValue } from './bulk-update-field';

const { List, Boolean, Text, Date } = MemberEntryType;
const sizes = [3, 4, 5].map((Key) => ({ Key, Value: `Size ${Key}` }));

it.each([
  ['three ticked options', List, [3, 4, 5], '', [3, 4, 5]],
  ['one option', List, 4, '', [4]],
  ['a new name', List, 'Cathedral', 'Cathedral', []],
  ['a new name that is a number', List, '42', '42', []],
  ['a choice that was taken back', List, null, '', []],
  ['an untouched switch', Boolean, undefined, false, []],
  ['an untouched text', Text, undefined, '', []],
  ['a day', Date, '2024-03-05', '2024-03-05', []],
])('sends %s', (_, MemberEntryType, value, Value, SelectedIds) => {
  const row = {
    MemberEntryType,
    value,
    MemberFieldListValues: sizes,
    ColumnKey: 9,
    ChurchServiceMemberFieldId: 71,
  } as unknown as BulkUpdateField;
  expect(toFieldValue(row)).toEqual({ MemberFieldKey: 9, ChurchServiceMemberFieldId: 71, Value, SelectedIds });
});

describe('the bulk update dialog', () => {
  const field = (ColumnKeyString: keyof typeof MemberFieldKey, dto: object = {}, rest: object = {}) =>
    ({
      ColumnKeyString,
      AllowBulkUpdate: true,
      CanManage: true,
      MemberEntryType: Text,
      FieldConfigurationDto: {
        ColumnKey: MemberFieldKey[ColumnKeyString],
        ChurchServiceMemberFieldId: 0,
        IsShown: true,
        ControlType: ControlType.TextField,
        ...dto,
      },
      ...rest,
    }) as MemberFieldConfiguration;
  const own = (Alias: string, ChurchServiceMemberFieldId: number) =>
    field('Job', { Alias, ChurchServiceMemberFieldId }, { IsCustomField: true });
  const names = (fields: BulkUpdateField[]) => fields.map(({ Alias }) => Alias.split('.').at(-1));

  function open() {
    const answer = new Subject<unknown>();
    const callBackAfterUpdate = vi.fn(() => answer);
    const MemberFieldsConfigurations = [
      field('Note', { IsShown: false }),
      field('Name', { IsShown: false }, { IsProtected: true }),
      field('Church', {}, { CanManage: false }),
      field('Email', {}, { AllowBulkUpdate: false }),
      own('Zeal', 71),
      own('Bus', 72),
    ];
    const opened = openDialog(BulkUpdateComponent, { countOfMembers: 3, callBackAfterUpdate }, { MemberFieldsConfigurations });
    opened.server.answer('/Core/Member/New', {});
    return { ...opened, answer, callBackAfterUpdate };
  }

  it('offers what the user may set, and a field that was taken out again without its value', () => {
    const { dialog } = open();
    const { model } = dialog;
    expect(names(model.memberFields)).toEqual(['Bus', 'Name', 'Zeal']);
    dialog.addNewFieldToUpdate(model.memberFields[0].id);
    model.fieldsToUpdate[0].value = 'Line 5';
    dialog.addNewFieldToUpdate(model.memberFields[1].id);
    expect([names(model.memberFields), names(model.fieldsToUpdate)]).toEqual([['Name'], ['Bus', 'Zeal']]);
    dialog.removeFieldFromBulkUpdate(model.fieldsToUpdate[0]);
    expect(names(model.memberFields)).toEqual(['Bus', 'Name']);
    dialog.addNewFieldToUpdate(model.memberFields[0].id);
    expect(model.fieldsToUpdate[1].value).toBeUndefined();
  });

  it('closes when the lists are refused, since there is nothing to choose from', async () => {
    const { server, closedWith } = openDialog(BulkUpdateComponent, { countOfMembers: 3 });
    server.answer('/Core/Member/New', null, { Type: 'error' });
    await settle();
    expect(closedWith).toHaveBeenCalledWith(undefined);
  });

  it('keeps the rows until the update is accepted', async () => {
    const { dialog, answer, callBackAfterUpdate, closedWith } = open();
    dialog.addNewFieldToUpdate(dialog.model.memberFields[0].id);
    dialog.updateSelectedFields();
    expect(callBackAfterUpdate).toHaveBeenCalledWith([expect.objectContaining({ ChurchServiceMemberFieldId: 72, Value: '' })]);
    answer.next({ Type: 'error' });
    await settle();
    expect(closedWith).not.toHaveBeenCalled();
    dialog.updateSelectedFields();
    answer.next({ Type: 'success' });
    await settle();
    expect(closedWith).toHaveBeenCalledWith({ Type: 'success' });
  });
});
