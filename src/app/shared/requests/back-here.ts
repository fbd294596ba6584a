import { filter, firstValueFrom, fromEvent } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { WINDOW } from '@app/core/settings/window';

/** Resolves when the person has been sent to another site and Back shows this page again as it was left. */
export function backHere(): Promise<unknown> {
  const shown = fromEvent<PageTransitionEvent>(appInjector.get(WINDOW), 'pageshow');
  return firstValueFrom(shown.pipe(filter(({ persisted }) => persisted)));
}
