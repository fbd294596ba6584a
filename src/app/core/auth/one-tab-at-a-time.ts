/** So long a browser may take to show one tab what another has stored. */
const STORAGE_DELAY = 100;

/** A busy device takes longer; by then it has arrived everywhere. */
const LONGEST_DELAY = 30_000;

/** Runs the work while no other tab of the site runs work of the same name, and after their changes have arrived. */
export function oneTabAtATime<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  // Absent on pages that came over plain HTTP.
  if (!navigator.locks) return work();
  return navigator.locks.request(name, async () => {
    await new Promise((resolve) => setTimeout(resolve, STORAGE_DELAY));
    return work();
  });
}

/** Its end tells tokens apart, and nobody can use it. */
const markOf = (token: string) => `verezezo-used-${token.slice(-12)}`;

/** All tabs know it when this resolves, while what was stored may still be on its way to them. */
export async function markAsUsed(token: string | null): Promise<void> {
  if (!token || !navigator.locks) return;
  await new Promise<void>((marked) => {
    const keep = () => {
      marked();
      return new Promise((release) => setTimeout(release, LONGEST_DELAY));
    };
    void navigator.locks.request(markOf(token), { mode: 'shared' }, keep);
  });
}

export async function isMarkedAsUsed(token: string | null): Promise<boolean> {
  if (!token || !navigator.locks) return false;
  const { held = [] } = await navigator.locks.query();
  return held.some(({ name }) => name === markOf(token));
}
