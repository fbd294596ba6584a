import { withOwnChanges } from '@app/core/base/own-changes';
import { environment } from '@app/core/settings/environment';
import { takeDependency } from '@app/shared/custom-fields/field-condition';
import type { FormDto, FormFieldDto } from '../records/form-records';

/** A copy starts open, without a name and a last day, off the member menu and with auto-fill on. */
export function copyOf(source: FormDto): FormDto {
  const fresh = { Id: 0, Name: '', IsShared: true, ExpireDate: null, IsVisibleToMemberAccess: false, DisableAutoFill: false };
  return { ...source, ...fresh };
}

/**
 * The form as it is stored now, with what was changed here since it was opened. What both have added is there once: a profile
 * field, or a question in the same words, which an earlier save that got no answer may have stored.
 */
export function withOwnFields(opened: FormDto, here: FormDto, stored: FormDto): FormDto {
  const added = stored.FormFields.filter(({ Id }) => !opened.FormFields.some((one) => one.Id === Id));
  const twinOf = (field: FormFieldDto) => {
    const { Id, ChurchServiceMemberFieldId: profileId } = field;
    if (Id) return stored.FormFields.find((one) => one.Id === Id);
    if (profileId) return stored.FormFields.find((one) => one.ChurchServiceMemberFieldId === profileId);
    const index = added.findIndex((one) => wordsOf(one) === wordsOf(field));
    return index < 0 ? undefined : added.splice(index, 1)[0];
  };
  const known = here.FormFields.map((field) => {
    const twin = twinOf(field);
    // An option that was renamed here keeps its id, and its answers, from a new one with its former name.
    const isFree = (id: number) => !field.FormFieldOptions?.some(({ Id }) => Id === id);
    const idOf = (value: string) => twin?.FormFieldOptions?.find(({ Id, Value }) => Value === value && isFree(Id))?.Id ?? 0;
    const FormFieldOptions = field.FormFieldOptions?.map((option) => ({ ...option, Id: option.Id || idOf(option.Value) }));
    return { ...field, Id: field.Id || (twin?.Id ?? 0), FormFieldOptions };
  });
  // Conditions name a new question by its `Guid`, and one that has an id by that.
  const withIds = (text: string, { Id, Guid }: FormFieldDto) => (Id ? text.replaceAll(`"${Guid}"`, String(Id)) : text);
  const own = known.map((field) => ({ ...field, ExtraOptions: field.ExtraOptions && known.reduce(withIds, field.ExtraOptions) }));
  const form = withOwnChanges(opened, { ...here, FormFields: own }, stored, ['Id', 'Guid']);
  const FormFields = form.FormFields.map((field, DisplayOrder) => ({
    ...field,
    DisplayOrder,
    FormFieldOptions: field.FormFieldOptions?.map((option, index) => ({ ...option, DisplayOrder: index + 1 })),
  }));
  return { ...form, FormFields };
}

function wordsOf({ Alias, ControlType, FormFieldOptions }: FormFieldDto): string {
  return JSON.stringify([Alias, ControlType, ...(FormFieldOptions ?? []).map(({ Value }) => Value)]);
}

/** A copy's fields and options are all new; their `Guid`s keep the source's ids, by which the service finds the conditions. */
export function formToSave(form: FormDto, fields: FormFieldDto[], isCopy: boolean): FormDto {
  const FormFields = fields.map((field) =>
    isCopy
      ? { ...field, Id: 0, FormFieldOptions: field.FormFieldOptions?.map((option) => ({ ...option, Id: 0 })) }
      : { ...field },
  );
  const DependencyFields = FormFields.flatMap((field) => takeDependency(field, field.Id || field.Guid!));
  const HeaderPhotoAttachment = isCopy ? withinService(form.HeaderPhotoAttachment) : form.HeaderPhotoAttachment;
  return { ...form, HeaderPhotoAttachment, FormFields, DependencyFields };
}

/** A copy's banner is named without the service's address, which only showing it needs. */
function withinService(banner: FormDto['HeaderPhotoAttachment']): FormDto['HeaderPhotoAttachment'] {
  const { serverUrl } = environment;
  return banner?.Path?.startsWith(serverUrl) ? { ...banner, Path: banner.Path.slice(serverUrl.length) } : banner;
}
