import { afterNextRender, type Injector } from '@angular/core';

/** Comes true once the page shows what was changed until now; never, when the injector's screen closes first. */
export function nextRender(injector: Injector): Promise<void> {
  return new Promise((resolve) => afterNextRender(() => resolve(), { injector }));
}
