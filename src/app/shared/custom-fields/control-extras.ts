import { ControlType } from '@app/core/enums/enums';
import type { StoredFileEntry } from '../upload/upload-records';
import type { FieldConfig, FileSearchOptions } from './field-config';

const SEARCH_TEXTS: Partial<Record<number, FileSearchOptions>> = {
  [ControlType.FileUploader]: { hasFileTxtKey: 'staticControls.hasFile', notHaveFileTxtKey: 'staticControls.notHaveFile' },
  [ControlType.Signature]: { hasFileTxtKey: 'staticControls.hasSignature', notHaveFileTxtKey: 'staticControls.notHaveSignature' },
};

/** What only the search control of a file or signature is given. */
export function searchExtras({ ControlType: type }: FieldConfig): object {
  return SEARCH_TEXTS[type] ? { options: SEARCH_TEXTS[type] } : {};
}

/** What only some edit controls are given: the latest date of a date, the address and stored file of an uploader. */
export function editExtras({ ControlType: type, maxValue, value, scrambledFormId }: FieldConfig, isForms: boolean): object {
  if (type === ControlType.DateField) return { maxValue };
  if (type !== ControlType.FileUploader) return {};
  return {
    actionUrl: isForms ? 'Core/Form/UploadFieldFile' : 'Core/Member/UploadFile',
    data: scrambledFormId ? { scrambledFormId } : null,
    files: value?.FileName ? [storedFile(value.FileName)] : [],
  };
}

function storedFile(name: string): StoredFileEntry {
  return { name, extension: /\.[^.]*$/.exec(name)?.[0] ?? '' };
}
