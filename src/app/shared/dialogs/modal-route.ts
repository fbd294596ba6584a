import { ChangeDetectionStrategy, Component, inject, Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Route } from '@angular/router';
import type { DialogSize } from './dialog-utility.service';
import { DialogOutlet, ModalPage } from './modal-dialog-data';
import { PnModalService } from './pn-modal.service';

interface ModalRouteOptions {
  /** "lg" unless it is named. */
  size?: DialogSize;
  /** For every address of the dialog, or for some. */
  closeOnClickOutSide?: boolean | ((url: string) => boolean);
}

/**
 * The one route of a dialog's module: it opens the page as a dialog and draws nothing itself. The page gets the route's
 * parameters through `setUrl`.
 */
export function modalRoute(component: Type<ModalPage>, options: ModalRouteOptions = {}, path = ''): Route {
  return { path, component: ModalRouteComponent, data: { modal: { component, ...options } } };
}

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ModalRouteComponent {
  constructor() {
    const route = inject(ActivatedRoute);
    const modals = inject(PnModalService);
    const { component, size = 'lg', closeOnClickOutSide } = route.snapshot.data['modal'];
    const outlet = route.pathFromRoot.find(({ outlet }) => outlet !== 'primary')!.outlet as DialogOutlet;
    route.params.pipe(takeUntilDestroyed()).subscribe((params) => {
      // Back leads to it from a dialog above, or it has rewritten its own address.
      if (modals.isShown(outlet)) return;
      const url = Object.values(params).join('/');
      const closes = typeof closeOnClickOutSide === 'function' ? closeOnClickOutSide(url) : closeOnClickOutSide;
      modals.openComponentModal({ url, component, size, closeOnClickOutSide: closes, outlet });
    });
  }
}
