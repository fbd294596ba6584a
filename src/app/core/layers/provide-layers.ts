import { LocationStrategy } from '@angular/common';
import {
  type EnvironmentProviders,
  inject,
  Injector,
  makeEnvironmentProviders,
  provideEnvironmentInitializer,
} from '@angular/core';
import { type CanActivateFn, ChildrenOutletContexts, type Route, Router } from '@angular/router';
import type { Observable } from 'rxjs';
import { Actions } from '../constants/actions';
import { RunningBackgroundTasksService } from '../data/background/running-background-tasks.service';
import { pageOf } from '../navigation/shown-url';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { SIGNED_OUT } from '../state/session.actions';
import { askBeforeUnload } from './before-unload';
import { hearFirst } from './first-heard';
import { LayerHistory, type LeaveQuestion } from './layer-history';
import { isOnlyLookedFor, type Layer, Layers } from './layers';
import { noteDropped } from './note-dropped';
import { pressCount } from './press-count';

/** A page that may ask before it is left. */
export interface GuardedPage {
  /** Gets the address that was asked for, or an empty one when the program itself ends. */
  canDeactivate?(nextUrl: string): boolean | Observable<boolean>;
}

/** Back closes what lies over the page, and asks before typed text is lost. */
export function provideLayers(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: LocationStrategy, useExisting: LayerHistory },
    provideEnvironmentInitializer(() => {
      const injector = inject(Injector);
      inject(LayerHistory).pageQuestion = (url) => pageQuestion(injector, url);
      dropLatePresses(inject(Layers));
      // The phone app is left by the program alone.
      if (!environment.isNative) askBeforeUnload(inject(WINDOW), inject(Layers), inject(RunningBackgroundTasksService));
    }),
  ]);
}

/** In milliseconds; whoever has read what a key has opened takes longer to press it again. */
const DOUBLE_PRESS = 250;

/**
 * Whoever presses on at one place doesn't mean the dialog that has opened there meanwhile: the press would close it again, or
 * answer a question that nobody has read. Nor is the second half of a double click meant for what lay below a dialog or a menu
 * that the first has closed. And while a dialog fades out, its form still stands there: a press would store it once more.
 */
function dropLatePresses(layers: Layers): void {
  let known: Layer[] = [];
  let clicked: Element | undefined;
  let lastKey: KeyboardEvent | undefined;
  const isOpened = () => layers.dialogs.some((one) => !known.includes(one));
  const heed = (press: Event, isMeant: boolean): void => {
    if (isMeant) known = layers.dialogs;
    else {
      // Pressed already, it would take the cursor out of the dialog's first field.
      press.preventDefault();
      press.stopImmediatePropagation();
      noteDropped(press, 'what lies there has only just opened or closed');
    }
  };
  hearFirst(window, ['mousedown', 'click'], (press: MouseEvent) => {
    // Without a count, the program has pressed by itself.
    if (!press.detail) return;
    const place = layers.around(press.target);
    // What a dialog has uncovered may be the next button, and a quick hand is there already: only the browser's own count holds.
    const count = isOpened() ? pressCount(press) : press.detail;
    // The first half of a double click may have opened a menu or a list, which the second would close.
    const isLateBeside = pressCount(press) === 2 && (press.target as Element).matches('.cdk-overlay-backdrop');
    heed(press, !!place && !isLateBeside && (count === 1 || (place === clicked && !isOpened())));
    // A third click is meant for what the second one met.
    if (press.type === 'click') clicked = place;
  });
  hearFirst(window, ['keydown'], (press: KeyboardEvent) => {
    const { key, target, timeStamp } = press;
    const isSecond = key === lastKey?.key && timeStamp - lastKey.timeStamp < DOUBLE_PRESS;
    lastKey = press;
    if (key !== 'Enter' && !(key === ' ' && (target as Element).closest('button'))) return;
    heed(press, !!layers.around(target) && !(isSecond && isOpened()));
  });
}

/** Belongs to no page: its guard runs for every link, tab and message that leads to another one. */
export const askingRoute: Route = {
  path: '',
  outlet: 'layers',
  children: [],
  runGuardsAndResolvers: 'always',
  canActivate: [((_route, { url }) => mayNavigate(url)) satisfies CanActivateFn],
};

function mayNavigate(url: string): boolean | Promise<boolean> {
  const router = inject(Router);
  const layers = inject(Layers);
  const navigation = router.currentNavigation();
  const isPageLeft = pageOf(router) !== pageOf(router, url);
  const [before, after] = [router.url, url].map((one) => !!router.parseUrl(one).root.children['modal']);
  const isFree =
    navigation?.trigger === 'popstate' || navigation?.extras.info === SIGNED_OUT || url.includes(Actions.Account.loginUrl);
  if (isFree || !(isPageLeft || (before && !after))) return true;
  return new Promise((answer) =>
    layers.askFirst(
      () => answer(true),
      () => answer(false),
    ),
  );
}

/** The page's own question, where its route asks it. */
function pageQuestion(injector: Injector, url: string): LeaveQuestion | null {
  const router = injector.get(Router);
  if (url && pageOf(router, url) === pageOf(router)) return null;
  let page: GuardedPage | undefined;
  let context = injector.get(ChildrenOutletContexts).getContext('primary');
  while (context) {
    if (context.outlet?.isActivated && context.route?.routeConfig?.canDeactivate) page = context.outlet.component as GuardedPage;
    context = context.children.getContext('primary');
  }
  if (!page?.canDeactivate) return null;
  return (answer) => {
    const leaves = page.canDeactivate!(url);
    if (typeof leaves === 'boolean') answer(leaves);
    else {
      const asked = leaves.subscribe(answer);
      // Where gifts are on their way, the page waits for them first: its question would open later.
      if (isOnlyLookedFor()) asked.unsubscribe();
    }
  };
}
