/** So long a browser may take to show one tab what another has stored. */
const STORAGE_DELAY = 100;

/** Runs the work while no other tab of the site runs work of the same name, and after their changes have arrived. */
export function oneTabAtATime<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  // Absent on pages that came over plain HTTP.
  if (!navigator.locks) return work();
  return navigator.locks.request(name, async () => {
    await new Promise((resolve) => setTimeout(resolve, STORAGE_DELAY));
    return work();
  });
}
