/** How many characters a part of an address may have. */
export function addressLength(part: string): number {
  if (part === 'ZipCode') return 50;
  if (part === 'Directions') return 1000;
  return part === 'AddressLine' ? 500 : 250;
}
