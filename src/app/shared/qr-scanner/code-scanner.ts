import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { NativeApi } from '@app/core/native/native-api';
import { QrCodeWebService } from '@app/core/native/qr-code-web.service';
import { environment } from '@app/core/settings/environment';
import { DialogUtilityService } from '../dialogs/dialog-utility.service';

/** What may still be held before the camera; without `justRead` it is read again. */
export interface HeldCode {
  justRead?: string;
}

/** Reads one QR code with the phone's own scanner or the browser's camera. */
@Injectable({ providedIn: 'root' })
export class CodeScanner {
  private readonly web = inject(QrCodeWebService);
  private readonly native = inject(NativeApi, { optional: true });
  private readonly dialogs = inject(DialogUtilityService);

  async canScan(): Promise<boolean> {
    return !environment.isNative || !!(await this.native?.barcodeScanner.showQRScan());
  }

  /** Nothing when the scan was given up. */
  async scan(held: HeldCode = {}): Promise<string | undefined> {
    const scanner = await this.web.loadScannerComponent;
    if (scanner) {
      const dialog = this.dialogs.openDialogInsideZone<unknown, string>(scanner.QrCodeScannerDialogComponent, held, 'md');
      return firstValueFrom(dialog.afterClosed());
    }
    const result = await this.native?.barcodeScanner.qrCodeScan(held);
    return result?.cancelled ? undefined : result?.text;
  }
}
