/** What a QR code holds and what stands around it. */
export interface QrCodeData {
  value: string | number;
  /** The caption, and the file's name when there is no `fileName`. */
  desc?: string | null;
  fileName?: string | null;
  /** Stands under the caption and ends the file's name. */
  date?: string | null;
  /** A label above the caption. */
  lblKey?: string;
  /** What the code can be used for. */
  noteKey?: string;
  modalTitleKey?: string;
  /** A title inside the box. */
  nestedQRTitleKey?: string;
  hasDownloadArrowIcon?: boolean;
  showQRShareIcon?: boolean;
}

/** What members scan to check themselves in to an occurrence. */
export const selfCheckInCode = (eventInstanceScrambledId: string): string => `c-${eventInstanceScrambledId}`;

export const isLink = (value: QrCodeData['value']): boolean => /https?:\/\/|www/i.test(String(value));

export function namesOf({ fileName, desc, date }: QrCodeData): { file: string; shared: string } {
  const base = fileName || desc || 'QR';
  return date
    ? { file: `${base}-${date.replaceAll('/', '-')}.png`, shared: `${base}-${date}` }
    : { file: `${base}.png`, shared: base };
}
