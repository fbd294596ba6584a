/** An address as others may know it. A dialog's part of it carries an escaped query of its own, with a person's data in it. */
export function reportedPath(address: string): string {
  return address.split(/[?#]/, 1)[0].replace(/%3F[^/()]*/gi, '');
}
