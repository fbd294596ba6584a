import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { App } from '@app/core/native/device-groups';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { IconComponent } from '@app/shared/icon/icon.component';

/** Comes before the device's own question, which can be asked only once. */
@Component({
  selector: 'pn-push-permission-dialog',
  imports: [IconComponent, MatDialogTitle, TranslatePipe],
  template: `
    <h2 mat-dialog-title class="visually-hidden">{{ 'notifications.allowTitle' | translate }}</h2>
    <!-- It comes unasked: a space that somebody was typing elsewhere must not press an answer. -->
    <div class="question" tabindex="-1" cdkFocusInitial>
      <pn-icon icon="bell" />
      <p>{{ 'common.pushNotificationMsg' | translate: model }}</p>
    </div>
    <div class="answers">
      <button type="button" class="btn btn-link" (click)="action(false)">{{ 'common.noThanks' | translate }}</button>
      <button type="button" class="btn btn-primary" (click)="action(true)">{{ 'common.allow' | translate }}</button>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      padding: var(--space-4);
    }
    .question {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      outline: none;
    }
    pn-icon {
      flex: none;
      color: var(--primary-ink);
      font-size: var(--control-height);
    }
    p {
      margin: 0;
    }
    .answers {
      display: flex;
      justify-content: flex-end;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PushPermissionDialogComponent implements OnInit {
  readonly model = { appName: inject(Globals).currentUserSettingsVm?.CurrentChurchServiceName ?? '' };
  private readonly dialog = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);

  ngOnInit(): void {
    if (environment.isNative) void App.getInfo().then(({ name }) => (this.model.appName = name));
  }

  action(isAllowed: boolean): void {
    this.dialog.close(isAllowed);
  }
}
