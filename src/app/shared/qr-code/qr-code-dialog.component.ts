import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@app/core/settings/environment';
import { ModalTemplateComponent } from '../dialogs/modal-template.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';
import { QRCodeContentComponent } from './qr-code-content.component';
import { QrCodeData } from './qr-code-data';

/** Shows the QR code that it gets as its data. */
@Component({
  imports: [MobileActionDirective, ModalTemplateComponent, QRCodeContentComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <span title>{{ data.modalTitleKey || 'common.QRCode' | translate }}</span>
    <pn-qr-code-content #box content [data]="data" />
    <div actions>
      @if (box.canShare()) {
        <button type="button" class="btn btn-primary" mobileAction (click)="box.shareQRCode()">
          {{ 'quickAttendancePage.share' | translate }}
        </button>
      }
      @if (!isNative) {
        <button type="button" class="btn btn-outline-primary" mobileAction (click)="box.downloadQRCode()">
          {{ 'quickAttendancePage.modalExportDownloadBtn' | translate }}
        </button>
      }
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QrCodeDialogComponent {
  protected readonly data = inject<QrCodeData>(MAT_DIALOG_DATA);
  protected readonly isNative = environment.isNative;
}
