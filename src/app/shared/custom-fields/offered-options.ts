/** The place of an option that was taken out of its list. It stays for whoever has chosen it. */
export const TAKEN_OUT = -1;

/** The options that can be chosen, with those that were chosen before they were taken out. */
export function offeredOptions<Option extends { DisplayOrder?: number }>(
  options: readonly Option[],
  isChosen: (option: Option) => boolean = () => false,
): Option[] {
  return options.filter((option) => option.DisplayOrder !== TAKEN_OUT || isChosen(option));
}

/** All of them, for a search: whoever has chosen what can't be chosen any more must be found, too. */
export function searchedOptions<Option extends { DisplayOrder?: number }>(options: readonly Option[]): Option[] {
  return options.map((option) => (option.DisplayOrder === TAKEN_OUT ? { ...option, DisplayOrder: options.length } : option));
}
