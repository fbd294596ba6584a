import { ChangeDetectionStrategy, Component, inject, NgZone, OnDestroy } from '@angular/core';
import { Routes } from '@angular/router';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { DrawnPageComponent } from './drawn-page.component';

@Component({
  imports: [DrawnPageComponent],
  template: '<pn-drawn-page path="Admin/Index" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class AdminComponent {}

/** While it is open, what the service drew can switch the menu to another church service. */
@Component({
  imports: [DrawnPageComponent],
  template: '<pn-drawn-page path="Admin/ChurchServices" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ChurchServicesComponent implements OnDestroy {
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

@Component({
  imports: [DrawnPageComponent, PageHeaderComponent],
  template: '<pn-page-header key="tools.importPeople" /><pn-drawn-page path="Core/Import" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImportComponent {}

export const adminRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/Admin/Index' },
  { path: 'Index', component: AdminComponent },
  { path: 'ChurchServices', component: ChurchServicesComponent },
];
