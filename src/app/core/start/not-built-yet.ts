import { LoadChildrenCallback } from '@angular/router';

/** For a feature that has no page yet: all of its paths, or only those that are named. */
export const notBuiltYet =
  (...paths: string[]): LoadChildrenCallback =>
  async () => {
    const { NotBuiltYetComponent } = await import('./not-built-yet.component');
    return (paths.length ? paths : ['**']).map((path) => ({ path, component: NotBuiltYetComponent }));
  };
