import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { settings } from '@app/core/settings/settings';
import { fadeOutLoadingView } from '@app/core/start/loading-view';

/** What a person sees after an unexpected failure of the server. */
@Component({
  selector: 'pn-exception',
  imports: [TranslatePipe],
  template: `
    <main class="container py-5">
      <h1>{{ 'exception.title' | translate }}</h1>
      <hr />
      <div [innerHTML]="'exception.content' | translate: { contact }"></div>
    </main>
  `,
  styles: `
    // No address is named in the settings.
    :host ::ng-deep p:has([href='']) {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ExceptionComponent extends BaseComponent {
  protected readonly contact = settings.support.email ? `mailto:${settings.support.email}` : settings.links.home;

  constructor() {
    super();
    this.clearBodyContentWithoutSkeleton();
    fadeOutLoadingView();
  }
}
