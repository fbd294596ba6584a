import { environment } from '@app/core/settings/environment';
import type { FormDto } from '../records/form-records';
import { copyOf, formToSave } from './form-to-save';

it("shows a copy's banner where it is, and saves it without the service's address", () => {
  const Path = `${environment.serverUrl}files/banner.png`;
  const copy = copyOf({ Id: 7, Name: 'Camp', HeaderPhotoAttachment: { AttachmentId: 3, Path } } as FormDto);
  expect(copy.HeaderPhotoAttachment).toMatchObject({ Path });
  expect(formToSave(copy, [], true).HeaderPhotoAttachment).toEqual({ AttachmentId: 3, Path: 'files/banner.png' });
});
