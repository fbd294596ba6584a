import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, type Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

const OUTCOMES = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** Until the next navigation has ended, however it ends. */
export const settled = (router: Router): Promise<unknown> =>
  firstValueFrom(router.events.pipe(filter((event) => OUTCOMES.some((kind) => event instanceof kind))));
