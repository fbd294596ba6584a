/** The icon of a kind of file, by its extension; any other shows a plain sheet. */
const ICONS: Readonly<Record<string, string>> = {
  pdf: 'file-pdf',
  doc: 'file-word',
  docx: 'file-word',
  xls: 'file-excel',
  xlsx: 'file-excel',
  csv: 'file-excel',
  zip: 'file-archive',
  mp3: 'file-audio',
  wma: 'file-audio',
  mpg: 'file-video',
  avi: 'file-video',
};

/** "annual.report.PDF" → "pdf"; without a point nothing. */
export function extensionOf(fileName: string): string {
  return /\.([^.]+)$/.exec(fileName)?.[1].toLowerCase() ?? '';
}

export function fileIcon(fileName: string): string {
  return ICONS[extensionOf(fileName)] ?? 'file';
}
