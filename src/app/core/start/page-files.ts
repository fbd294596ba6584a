/** The script of the start page (`first-requests`) knows the files of the pages on which visits begin; the phone app has none. */
export const startPage = globalThis as { loadPageFiles?: (address: string, isForSignedIn?: boolean) => void };

/** Asks for all files of a page at once, as soon as it is wanted: the router finds them one row after the other. */
export function loadPageFiles(address: string, isForSignedIn?: boolean): void {
  try {
    startPage.loadPageFiles?.(address, isForSignedIn);
  } catch {
    // A browser that lets nobody read its storage: the page opens all the same.
  }
}
