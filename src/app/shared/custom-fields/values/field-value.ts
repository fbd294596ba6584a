/** Whether a field has been filled in. A zero is an answer; a list from which everything was taken is none. */
export function hasValue(value: unknown): boolean {
  return value !== null && value !== undefined && value !== '' && !(Array.isArray(value) && !value.length);
}
