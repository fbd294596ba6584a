import { ChangeDetectionStrategy, Component, inject, NgZone, OnDestroy } from '@angular/core';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { DrawnPageComponent } from './drawn-page.component';

/** While it is open, what the service drew can switch the menu to another church service. */
@Component({
  imports: [DrawnPageComponent],
  template: '<pn-drawn-page path="Admin/ChurchServices" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChurchServicesComponent implements OnDestroy {
  private readonly window = inject<Window & { reloadAppForAdmin?: ((id: string) => void) | null }>(WINDOW);

  constructor() {
    const globals = inject(Globals);
    const zone = inject(NgZone);
    this.window.reloadAppForAdmin = (id) => zone.run(() => globals.reloadApp('', null, String(id), false));
  }

  ngOnDestroy(): void {
    this.window.reloadAppForAdmin = null;
  }
}
