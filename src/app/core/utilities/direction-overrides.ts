/** Invisible characters that force the direction of all that follows: typed into a first name, they turn the last name round. */
const DIRECTION_OVERRIDES = /[\u202A-\u202E]/g;

export function withoutDirectionOverrides(text: string | null | undefined): string {
  return text?.replace(DIRECTION_OVERRIDES, '') ?? '';
}
