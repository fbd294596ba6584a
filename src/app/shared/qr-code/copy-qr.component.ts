import { booleanAttribute, ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NativeApi } from '@app/core/native/native-api';
import { DialogUtilityService } from '../dialogs/dialog-utility.service';
import { IconComponent } from '../icon/icon.component';
import { CopyLinkDirective, LinkField } from './copy-link.directive';
import { QrCodeData } from './qr-code-data';
import { QrCodeDialogComponent } from './qr-code-dialog.component';

/** The buttons beside a link's field: share, copy, show as a QR code. They act on what the field holds at that moment. */
@Component({
  selector: 'pn-copy-qr',
  imports: [CopyLinkDirective, IconComponent, TranslatePipe],
  template: `@if (link(); as field) {
    @if (social && isShareIconVisible()) {
      <button
        type="button"
        class="icon-button"
        [disabled]="disabled()"
        [title]="'quickAttendancePage.share' | translate"
        (click)="share(field)"
      >
        <pn-icon icon="share-alt" />
      </button>
    }
    <button type="button" class="icon-button" [disabled]="disabled()" [title]="'common.copy' | translate" [copyLink]="field">
      <pn-icon icon="copy" />
    </button>
    @if (fileName() && field.value) {
      <button
        type="button"
        class="icon-button"
        [disabled]="disabled()"
        [title]="'common.QRCode' | translate"
        (click)="showCode(field)"
      >
        <pn-icon icon="qrcode" />
      </button>
    }
  }`,
  host: { class: 'd-inline-flex', '[attr.title]': 'null', '[style.opacity]': 'disabled() ? 0.8 : null' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CopyQrComponent {
  readonly link = input<LinkField | null>();
  /** The name under which the code is saved; without one there is no QR button. */
  readonly fileName = input<string | null | undefined>('');
  /** Stands before the link when it is shared. */
  readonly title = input<string | null | undefined>('');
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly isShareIconVisible = input(false, { transform: booleanAttribute });

  protected readonly social = inject(NativeApi, { optional: true })?.social;
  private readonly dialogs = inject(DialogUtilityService);

  protected share({ value }: LinkField): void {
    // Closing the share sheet without a choice counts as a failure.
    if (value) this.social?.share(this.title() ? `${this.title()} \n ${value}` : value).catch(() => {});
  }

  protected showCode({ value }: LinkField): void {
    const code: QrCodeData = { value, desc: value, fileName: this.fileName() };
    this.dialogs.openDialogInsideZone(QrCodeDialogComponent, code, 'md');
  }
}
