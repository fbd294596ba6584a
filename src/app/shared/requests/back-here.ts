import { filter, firstValueFrom, fromEvent } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { WINDOW } from '@app/core/settings/window';

/** After the browser was sent to another site: ends when a person comes back to this page as they left it. */
export function backHere(): Promise<unknown> {
  const shown = fromEvent<PageTransitionEvent>(appInjector.get(WINDOW), 'pageshow');
  return firstValueFrom(shown.pipe(filter(({ persisted }) => persisted)));
}
