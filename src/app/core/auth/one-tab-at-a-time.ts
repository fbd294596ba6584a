/** In milliseconds. Browsers need about this long to show a tab what another tab has stored. */
const STORAGE_DELAY = 100;

/** In milliseconds. After this time, stored values have arrived in all tabs, also on a busy device. */
const LONGEST_DELAY = 30_000;

/** Runs the work once no other tab runs work of the same name, and once what those tabs stored has arrived here. */
export function oneTabAtATime<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  // Browsers have no locks on pages that were loaded over plain HTTP.
  if (!navigator.locks) return work();
  return navigator.locks.request(name, async () => {
    await new Promise((resolve) => setTimeout(resolve, STORAGE_DELAY));
    return work();
  });
}

/** Names a refresh token by its last characters: enough to tell tokens apart, too little to sign in with. */
const markOf = (token: string) => `verezezo-used-${token.slice(-12)}`;

/** Tells all tabs that a refresh token is used up. They know it when this resolves, even if the new tokens arrive later. */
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
