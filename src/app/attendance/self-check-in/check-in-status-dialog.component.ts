import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogModule } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';

export enum SelfCheckInStatus {
  Success = 1,
  Invalid = 2,
  NotStart = 3,
  /** Somebody was taken out again. */
  Saved = 4,
}

const LOOKS = {
  [SelfCheckInStatus.Success]: { icon: 'check-circle', color: 'text-green', title: 'events.checkedInSuccessfully', text: '' },
  [SelfCheckInStatus.Invalid]: {
    icon: 'qrcode',
    color: 'text-red',
    title: 'qrCodeScanDialog.QRCodeError',
    text: 'qrCodeScanDialog.invalidQRCodeMsg',
  },
  [SelfCheckInStatus.NotStart]: {
    icon: 'exclamation-triangle',
    color: 'text-yellow',
    title: 'events.eventDidnotStartYet',
    text: 'events.checkinWillOpenWhenEventStart',
  },
  [SelfCheckInStatus.Saved]: { icon: 'check-circle', color: 'text-green', title: 'entries.saved', text: '' },
} as const;

@Component({
  imports: [IconComponent, MatDialogModule, TranslatePipe],
  template: `<pn-icon [class]="look.color" [icon]="look.icon" />
    <h2 mat-dialog-title>{{ look.title | translate }}</h2>
    @if (look.text) {
      <p>{{ look.text | translate }}</p>
    }
    <button type="button" class="btn btn-primary" mat-dialog-close>{{ 'home.dismiss' | translate }}</button>`,
  styles: `
    pn-icon {
      font-size: 3rem;
    }
  `,
  host: { class: 'd-block p-4 text-center' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckInStatusDialogComponent {
  protected readonly look = LOOKS[inject<SelfCheckInStatus>(MAT_DIALOG_DATA)];
}
