import { withOwnChanges } from '@app/core/base/own-changes';
import { environment } from '@app/core/settings/environment';
import { takeDependency } from '@app/shared/custom-fields/field-condition';
import type { FormDto, FormFieldDto } from '../records/form-records';

/** A copy starts without a name and a last day, off the member menu and with auto-fill on. */
export function copyOf(source: FormDto): FormDto {
  return { ...source, Id: 0, Name: '', ExpireDate: null, IsVisibleToMemberAccess: false, DisableAutoFill: false };
}

/** The form as it is stored now, with what was changed here since it was opened. A profile field that both have added is one. */
export function withOwnFields(opened: FormDto, here: FormDto, stored: FormDto): FormDto {
  const idOf = (id: number | undefined) =>
    (id && stored.FormFields.find((one) => one.ChurchServiceMemberFieldId === id)?.Id) || 0;
  const own = here.FormFields.map((field) => ({ ...field, Id: field.Id || idOf(field.ChurchServiceMemberFieldId) }));
  const form = withOwnChanges(opened, { ...here, FormFields: own }, stored, ['Id', 'Guid']);
  const FormFields = form.FormFields.map((field, DisplayOrder) => ({
    ...field,
    DisplayOrder,
    FormFieldOptions: field.FormFieldOptions?.map((option, index) => ({ ...option, DisplayOrder: index + 1 })),
  }));
  return { ...form, FormFields };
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
