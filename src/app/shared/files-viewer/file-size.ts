const UNITS = ['bytes', 'KB', 'MB', 'GB'];

/** A number of bytes as people read it. */
export function fileSize(bytes: number): string {
  const power = Math.min(Math.floor(Math.log2(Math.max(bytes, 1)) / 10), UNITS.length - 1);
  const amount = bytes / 1024 ** power;
  return `${power ? amount.toFixed(1).replace(/\.0$/, '') : amount} ${UNITS[power]}`;
}
