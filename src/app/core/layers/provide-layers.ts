import { LocationStrategy } from '@angular/common';
import {
  DOCUMENT,
  type EnvironmentProviders,
  inject,
  Injector,
  makeEnvironmentProviders,
  provideEnvironmentInitializer,
} from '@angular/core';
import { type CanActivateFn, ChildrenOutletContexts, type Route, Router, type UrlTree } from '@angular/router';
import type { Observable } from 'rxjs';
import { Actions } from '../constants/actions';
import { SIGNED_OUT } from '../state/session.actions';
import { LayerHistory, type LeaveQuestion } from './layer-history';
import { type Layer, Layers } from './layers';

interface AskingPage {
  canDeactivate?(nextUrl: string): boolean | Observable<boolean>;
}

const pageOf = (tree: UrlTree) => tree.root.children['primary']?.toString() ?? '';

/** Back closes what lies over the page, and asks before typed text is lost. */
export function provideLayers(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: LocationStrategy, useExisting: LayerHistory },
    provideEnvironmentInitializer(() => {
      const injector = inject(Injector);
      inject(LayerHistory).pageQuestion = (url) => pageQuestion(injector, url);
      dropLateClicks(inject(DOCUMENT), inject(Layers));
    }),
  ]);
}

/**
 * The second half of a double click isn't meant for what the first has opened, nor for what lay below a dialog that it has
 * closed: it would close the one again, or press a button of the other.
 */
function dropLateClicks(document: Document, layers: Layers): void {
  let clicked: Layer | undefined;
  const listener = (click: MouseEvent): void => {
    if (click.detail < 2) clicked = layers.top;
    if (clicked === layers.top) return;
    // Pressed already, it would take the cursor out of the dialog's first field.
    click.preventDefault();
    if (click.type === 'click') click.stopImmediatePropagation();
  };
  for (const kind of ['mousedown', 'click'] as const) document.addEventListener(kind, listener, { capture: true });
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
  const from = router.parseUrl(router.url);
  const to = router.parseUrl(url);
  const isPageLeft = pageOf(from) !== pageOf(to);
  const isDialogLeft = !!from.root.children['modal'] && !to.root.children['modal'];
  const isFree =
    navigation?.trigger === 'popstate' || navigation?.extras.info === SIGNED_OUT || url.includes(Actions.Account.loginUrl);
  if (isFree || !(isPageLeft || isDialogLeft)) return true;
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
  if (url && pageOf(router.parseUrl(url)) === pageOf(router.parseUrl(router.url))) return null;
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
    else leaves.subscribe(answer);
  };
}
