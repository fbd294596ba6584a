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

interface AskingPage {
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
 * that the first has closed. A second Enter often is: the first takes a name from a list, the next one saves.
 */
function dropLatePresses(layers: Layers): void {
  let dialogs: Layer[] = [];
  let pressed: Layer | undefined;
  let lastKey: KeyboardEvent | undefined;
  const note = (target: EventTarget | null) => ([dialogs, pressed] = [layers.dialogs, layers.around(target)]);
  const isOpened = () => layers.dialogs.some((one) => !dialogs.includes(one));
  const drop = (event: Event) => {
    // Pressed already, it would take the cursor out of the dialog's first field.
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const hearClick = (click: MouseEvent): void => {
    // The program pressed by itself.
    if (!click.detail) return;
    const isNew = isOpened();
    const isClosed = [...dialogs, pressed].some((one) => one?.isOpen() === false);
    const isLate = click.detail > 1 && (isNew || isClosed);
    if (isLate) drop(click);
    if (!isLate || (click.type === 'click' && !isNew)) note(click.target);
  };
  const hearKey = (press: KeyboardEvent): void => {
    const { key, target, timeStamp } = press;
    const isPress = key === 'Enter' || (key === ' ' && !!(target as Element).closest('button'));
    const isSecond = isPress && key === lastKey?.key && timeStamp - lastKey.timeStamp < DOUBLE_PRESS;
    lastKey = press;
    if (isSecond && isOpened()) drop(press);
    else note(target);
  };
  hearFirst('late presses', ['mousedown', 'click'], hearClick);
  hearFirst('late presses', ['keydown'], hearKey);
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
  let page: AskingPage | undefined;
  let context = injector.get(ChildrenOutletContexts).getContext('primary');
  while (context) {
    if (context.outlet?.isActivated && context.route?.routeConfig?.canDeactivate) page = context.outlet.component as AskingPage;
    context = context.children.getContext('primary');
  }
  if (!page?.canDeactivate) return null;
  return (answer) => {
    const leaves = page.canDeactivate!(url);
    if (typeof leaves === 'boolean') answer(leaves);
    else {
      const asked = leaves.subscribe(answer);
      if (isOnlyLookedFor()) asked.unsubscribe();
    }
  };
}
