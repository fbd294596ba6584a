/** The parts of a contact between which its line may break: an address before its "@", a phone number nowhere. */
export function breakable(contact: unknown): string[] {
  return `${contact ?? ''}`.split(/(?=@)/);
}
