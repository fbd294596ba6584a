import { Directive, inject, Input, numberAttribute, OnChanges, SimpleChanges } from '@angular/core';
import { DialogUtilityService } from '../dialogs/dialog-utility.service';
import { QrCodeData } from './qr-code-data';
import { QrCodeDialogComponent } from './qr-code-dialog.component';
import { BORDER, qrPicture } from './qr-picture';

/** A click shows the code in a dialog. `Thumb` gets a small picture of it, which stays in markup that is copied for print. */
@Directive({ selector: '[QRCode]', host: { '(click)': 'open()' } })
export class QRCodeDirective implements OnChanges {
  @Input() QRCode: QrCodeData = { value: '', desc: '' };
  @Input({ transform: numberAttribute }) size = 150;
  @Input() Thumb?: HTMLElement;
  private readonly dialogs = inject(DialogUtilityService);

  ngOnChanges({ Thumb }: SimpleChanges): void {
    if (!Thumb || !this.Thumb) return;
    const side = this.size + 2 * BORDER;
    const picture = new Image(side, side);
    picture.src = qrPicture(this.QRCode.value, this.size, BORDER);
    picture.alt = String(this.QRCode.value);
    this.Thumb.replaceChildren(picture);
  }

  protected open(): void {
    this.dialogs.openDialogInsideZone(QrCodeDialogComponent, this.QRCode, 'md');
  }
}
