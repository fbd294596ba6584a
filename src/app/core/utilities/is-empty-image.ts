import { Paths } from '../constants/fields';

/** Whether a shown image is only the stand-in for a missing picture. */
export function isEmptyImage(image: string | null | undefined): boolean {
  if (!image || image === Paths.Unknown) return true;
  return image.includes(Paths.DefaultPhoto) || image.includes(Paths.ChurchDefaultPhoto);
}
