import { LocationStrategy, PlatformLocation } from '@angular/common';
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
import { askBeforeUnload, keepTextForBack } from './before-unload';
import { stayAtEdges } from './box-edge';
import { hearFirst } from './first-heard';
import { browserHistory } from './frame-history';
import { LayerHistory, type LeaveQuestion } from './layer-history';
import { isOnlyLookedFor, type Layer, Layers } from './layers';
import { closeListsAtNext } from './next-field';
import { noteDropped } from './note-dropped';
import { pressCount } from './press-count';

/** A page component that may ask before it is left. */
export interface GuardedPage {
  /** `nextUrl` is the address to which the person goes. It is empty when the whole program ends, as in a reload. */
  canDeactivate?(nextUrl: string): boolean | Observable<boolean>;
}

/** Makes Back close what lies over the page, and ask before typed text is lost. */
export function provideLayers(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: PlatformLocation, useFactory: browserHistory },
    { provide: LocationStrategy, useExisting: LayerHistory },
    provideEnvironmentInitializer(() => {
      const injector = inject(Injector);
      inject(LayerHistory).pageQuestion = (url) => pageQuestion(injector, url);
      dropLatePresses(inject(Layers));
      stayAtEdges();
      closeListsAtNext();
      // In the phone app there are no reloads or closed tabs to ask about.
      if (!environment.isNative) askBeforeUnload(inject(WINDOW), inject(Layers), inject(RunningBackgroundTasksService));
      keepTextForBack(inject(WINDOW));
    }),
  ]);
}

/** What a press is meant for. */
const CONTROL = 'a, button, [role=button], mat-expansion-panel-header';

/** In milliseconds. A person who has read what a key opened takes longer than this to press the key again. */
const DOUBLE_PRESS = 250;

/**
 * Drops presses that come too late for what they were meant for:
 * - When a press has opened a dialog, a second one at the same place would close it again, or answer a question unread.
 * - When the first press of a double click has closed a dialog or a menu, the second would press what lay below it.
 * - While a dialog fades out, a press on its form would store it a second time.
 * - What the first press of a double click has put in its own place would open unread, and what it has unfolded would fold again.
 */
function dropLatePresses(layers: Layers): void {
  let known: Layer[] = [];
  let clicked: Element | undefined;
  let pressed: Element | null = null;
  let lastKey: KeyboardEvent | undefined;
  const isOpened = () => layers.dialogs.some((one) => !known.includes(one));
  const heed = (press: Event, isMeant: boolean): void => {
    if (isMeant) known = layers.dialogs;
    else {
      // Without this, the press would move the cursor out of the dialog's first field.
      press.preventDefault();
      press.stopImmediatePropagation();
      noteDropped(press, 'what lies there has only just opened or closed');
    }
  };
  hearFirst(window, ['mousedown', 'click'], (press: MouseEvent) => {
    // A click without a count was made by the program or by a key.
    if (!press.detail) return;
    const place = layers.around(press.target);
    // `pressCount` also counts two presses a few pixels apart. After a dialog has closed, those may be meant for two buttons, so
    // only the browser's own count is used then.
    const count = isOpened() ? pressCount(press) : press.detail;
    // The first press of a double click may have opened a menu or a list. The second one would close it again.
    const isLateBeside = pressCount(press) === 2 && (press.target as Element).matches('.cdk-overlay-backdrop');
    const control = (press.target as Element).closest(CONTROL);
    if (press.detail === 1) pressed = control;
    // A first press beside it, or on a button that wasn't ready yet, has put nothing there and unfolded nothing.
    const isUnread = press.detail === 2 && !!pressed && !!control && (control !== pressed || control.matches('[aria-expanded]'));
    heed(press, !!place && !isLateBeside && !isUnread && (count === 1 || (place === clicked && !isOpened())));
    // Remembered because the third click of three is meant for the same layer as the second.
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

/** An empty route in an outlet of its own. Its guard runs for each navigation, whether a link, a tab or a message starts it. */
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

/** The page's question before it is left, if its route has a leave guard. */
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
      // Without this, a page that is still sending a gift would open its question a moment later, though nobody is leaving.
      if (isOnlyLookedFor()) asked.unsubscribe();
    }
  };
}
