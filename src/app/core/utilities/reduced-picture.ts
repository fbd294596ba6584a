/** Wide enough for a card or the head of an article on any screen. */
const REDUCED_WIDTH = 1200;

/** A smaller copy from the file store; other addresses stay as they are. */
export function reducedPicture(address: string): string {
  if (!/^(https?:|\/api\/)/.test(address)) return address;
  return `${address}${address.includes('?') ? '&' : '?'}width=${REDUCED_WIDTH}`;
}
