import { environment } from '@app/core/settings/environment';
import { takeDependency } from '@app/shared/custom-fields/field-condition';
import type { FormDto, FormFieldDto } from '../records/form-records';

/**
 * A copy starts without a name and a last day, off the member menu and with auto-fill on. Its banner is named as a new
 * upload is, without the service's address.
 */
export function copyOf(source: FormDto): FormDto {
  const { HeaderPhotoAttachment: banner } = source;
  const Path = banner?.Path?.startsWith(environment.serverUrl) ? banner.Path.slice(environment.serverUrl.length) : banner?.Path;
  return {
    ...source,
    Id: 0,
    Name: '',
    HeaderPhotoAttachment: { ...banner, Path },
    ExpireDate: null,
    IsVisibleToMemberAccess: false,
    DisableAutoFill: false,
  };
}

/** A copy's fields and options are all new; their `Guid`s keep the source's ids, by which the service finds the conditions. */
export function formToSave(form: FormDto, fields: FormFieldDto[], isCopy: boolean): FormDto {
  const FormFields = fields.map((field) =>
    isCopy
      ? { ...field, Id: 0, FormFieldOptions: field.FormFieldOptions?.map((option) => ({ ...option, Id: 0 })) }
      : { ...field },
  );
  const DependencyFields = FormFields.flatMap((field) => takeDependency(field, field.Id || field.Guid!));
  return { ...form, FormFields, DependencyFields };
}
