/** Joins the parts of an address with exactly one slash between them. Empty parts are left out; both ends stay as they are. */
export function joinAddress(...parts: (string | number | null | undefined)[]): string {
  const [first = '', ...rest] = parts.map((part) => String(part ?? '')).filter(Boolean);
  return rest.reduce((address, part) => `${address.replace(/\/+$/, '')}/${part.replace(/^\/+/, '')}`, first);
}
