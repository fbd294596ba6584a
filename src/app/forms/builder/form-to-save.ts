import { withOwnChanges } from '@app/core/base/own-changes';
import { environment } from '@app/core/settings/environment';
import { takeDependency } from '@app/shared/custom-fields/field-condition';
import type { FormDto, FormFieldDto, FormFieldOptionDto } from '../records/form-records';

/** A copy starts without a name and a last day, off the member menu and with auto-fill on. */
export function copyOf(source: FormDto): FormDto {
  return { ...source, Id: 0, Name: '', ExpireDate: null, IsVisibleToMemberAccess: false, DisableAutoFill: false };
}

/** The form as it is stored now, with what was changed here since it was opened. */
export function withOwnFields(opened: FormDto, here: FormDto, stored: FormDto): FormDto {
  const own = withStoredIds(here.FormFields, stored.FormFields, isSameField).map((field) => {
    const options = stored.FormFields.find(({ Id }) => Id === field.Id)?.FormFieldOptions ?? [];
    const isSameOption = (one: FormFieldOptionDto, other: FormFieldOptionDto) => one.Value === other.Value;
    return { ...field, FormFieldOptions: withStoredIds(field.FormFieldOptions ?? [], options, isSameOption) };
  });
  const form = withOwnChanges(opened, { ...here, FormFields: own }, stored, ['Id', 'Guid']);
  const FormFields = form.FormFields.map((field, DisplayOrder) => ({
    ...field,
    DisplayOrder,
    FormFieldOptions: field.FormFieldOptions?.map((option, index) => ({ ...option, DisplayOrder: index + 1 })),
  }));
  return { ...form, FormFields };
}

/** A profile field that both have added is one, and so is a question that was stored although no answer came. */
function isSameField(one: FormFieldDto, other: FormFieldDto): boolean {
  const [profileId, otherId] = [one, other].map((field) => field.ChurchServiceMemberFieldId || 0);
  if (profileId || otherId) return profileId === otherId;
  return one.Alias === other.Alias && one.ControlType === other.ControlType && one.DisplayOrder === other.DisplayOrder;
}

/** New entries that are stored already get their ids. */
function withStoredIds<One extends { Id: number }>(own: One[], stored: One[], isSame: (one: One, other: One) => boolean): One[] {
  const others = stored.filter(({ Id }) => !own.some((one) => one.Id === Id));
  return own.map((one) => {
    const index = one.Id ? -1 : others.findIndex((other) => isSame(one, other));
    return index < 0 ? one : { ...one, Id: others.splice(index, 1)[0].Id };
  });
}

/** A copy's fields and options are all new; their `Guid`s keep the source's ids, by which the service finds the conditions. */
export function formToSave(form: FormDto, fields: FormFieldDto[], isCopy: boolean): FormDto {
  const FormFields = fields.map((field) =>
    isCopy
      ? { ...field, Id: 0, FormFieldOptions: field.FormFieldOptions?.map((option) => ({ ...option, Id: 0 })) }
      : { ...field },
  );
  const idOf = (name: string) => String(FormFields.find(({ Guid }) => Guid === name)?.Id || name);
  const DependencyFields = FormFields.flatMap((field) => takeDependency(field, field.Id || field.Guid!)).map((one) => ({
    ...one,
    DependOnFieldId: idOf(one.DependOnFieldId),
  }));
  const HeaderPhotoAttachment = isCopy ? withinService(form.HeaderPhotoAttachment) : form.HeaderPhotoAttachment;
  return { ...form, HeaderPhotoAttachment, FormFields, DependencyFields };
}

/** A copy's banner is named without the service's address, which only showing it needs. */
function withinService(banner: FormDto['HeaderPhotoAttachment']): FormDto['HeaderPhotoAttachment'] {
  const { serverUrl } = environment;
  return banner?.Path?.startsWith(serverUrl) ? { ...banner, Path: banner.Path.slice(serverUrl.length) } : banner;
}
