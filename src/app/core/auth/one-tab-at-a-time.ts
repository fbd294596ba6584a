/** Runs the work while no other tab of the site runs work of the same name. */
export function oneTabAtATime<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  // Absent on pages that came over plain HTTP.
  return navigator.locks ? navigator.locks.request(name, work) : work();
}
