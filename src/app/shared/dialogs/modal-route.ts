import { ChangeDetectionStrategy, Component, inject, Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Params, Route } from '@angular/router';
import { DialogOutlet, ModalPage } from './modal-dialog-data';
import { ModalSize, PnModalService } from './pn-modal.service';

interface ModalRouteOptions {
  /** "lg" unless it is named. */
  size?: ModalSize;
  /** For every address of the dialog, or for some. */
  closeOnClickOutSide?: boolean | ((url: string) => boolean);
  /** What the page gets through `setUrl`; the route's one parameter unless told otherwise. */
  url?: (params: Params) => string;
}

/** The one route of a dialog's module: it opens the page as a dialog and draws nothing itself. */
export function modalRoute(component: Type<ModalPage>, options: ModalRouteOptions = {}, path = ''): Route {
  return { path, component: ModalRouteComponent, data: { modal: { component, ...options } } };
}

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ModalRouteComponent {
  constructor() {
    const route = inject(ActivatedRoute);
    const modals = inject(PnModalService);
    const { component, size = 'lg', closeOnClickOutSide, url = onlyParameter } = route.snapshot.data['modal'];
    const outlet = route.pathFromRoot.find(({ outlet }) => outlet !== 'primary')!.outlet as DialogOutlet;
    route.params.pipe(takeUntilDestroyed()).subscribe((params) => {
      // Back leads to it from a dialog above, or it has rewritten its own address.
      if (modals.isShown(outlet)) return;
      const closes = typeof closeOnClickOutSide === 'function' ? closeOnClickOutSide(url(params)) : closeOnClickOutSide;
      modals.openComponentModal({ url: url(params), component, size, closeOnClickOutSide: closes, outlet });
    });
  }
}

const onlyParameter = (params: Params): string => params['url'] ?? params['id'] ?? '';
