import { Constants } from '@app/core/constants/constants';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Text } from '../framework/text';

const PICTURE = /^data:(image\/(png|jpeg|gif|webp));base64,(.+)$/s;
const NOT_A_PICTURE: Text = { en: 'The photo is not a picture.', ar: 'الصورة غير صالحة.' };

/** A record's photo as a form sends it back: a new picture as data text, a removed one as nothing, else the stored path. */
export interface SentPhoto {
  PhotoFile?: string | null;
  PhotoPath?: string | null;
}

/** A form sends what stood in its round frame, a few hundred pixels wide. */
const LONGEST_PICTURE = 2_000_000;

/** The fields of `SentPhoto`; a form may show a new picture by putting its data text into the path, too. */
export const photoFields = { PhotoFile: is.orNull(is.text(LONGEST_PICTURE)), PhotoPath: is.orNull(is.text(LONGEST_PICTURE)) };

/** Stores a new picture and gives the path that the record keeps; a path that was not there before is not taken over. */
export function photoPath(call: Call, { PhotoFile, PhotoPath }: SentPhoto, stored: string | null | undefined): string {
  if (!PhotoFile) return PhotoPath ? (stored ?? '') : '';
  const [, type, ending, data] = PICTURE.exec(PhotoFile) ?? [];
  if (!data) throw new Refusal(NOT_A_PICTURE);
  return call.keepFile({ name: `photo.${ending}`, type, bytes: Buffer.from(data, 'base64') });
}

/** The picture to show for a person, who may have none. */
export function shownPhoto({ PhotoPath }: SentPhoto): string {
  return PhotoPath || `/${Constants.Paths.DefaultPhoto}`;
}
