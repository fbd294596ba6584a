const partsOf = (version: string) => version.split('.').map((part) => parseInt(part, 10) || 0);

/** Whether `candidate` is newer than `reference`; without one of them nothing is known, so it is not. */
export function compareVersions(reference: string | null | undefined, candidate: string | null | undefined): boolean {
  if (!reference || !candidate) return false;
  const [older, newer] = [partsOf(reference), partsOf(candidate)];
  for (let at = 0; at < Math.max(older.length, newer.length); at++) {
    const difference = (newer[at] ?? 0) - (older[at] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}

/** The base of what depends on the installed app's version. */
export class VersionCheckBase {}
