import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { BaseComponent } from '@app/core/base/base-component';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { Globals } from '@app/core/state/globals';
import { logout } from '@app/core/state/session.actions';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';

/** Greets the person who has signed in. */
@Component({
  selector: 'pn-welcome',
  imports: [MatButton, TranslatePipe],
  template: `
    <main class="d-flex flex-column align-items-center gap-3 p-5">
      <h1>{{ globals.currentUserSettingsVm?.CurrentMemberFullName }}</h1>
      <span>{{ globals.currentUserSettingsVm?.CurrentChurchServiceName }}</span>
      <button matButton="tonal" (click)="signOut()">{{ 'menu.signOut' | translate }}</button>
    </main>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WelcomeComponent extends BaseComponent {
  protected readonly globals = inject(Globals);
  private readonly store = inject(Store);

  constructor() {
    super('WelcomeComponent');
    fadeOutLoadingView();
  }

  signOut(): void {
    this.store.dispatch(logout());
  }
}
