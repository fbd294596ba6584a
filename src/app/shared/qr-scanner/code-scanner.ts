import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { NativeApi } from '@app/core/native/native-api';
import { QrCodeWebService } from '@app/core/native/qr-code-web.service';
import { environment } from '@app/core/settings/environment';
import { DialogUtilityService } from '../dialogs/dialog-utility.service';

/** Reads one QR code with the phone's own scanner or the browser's camera. */
@Injectable({ providedIn: 'root' })
export class CodeScanner {
  private readonly web = inject(QrCodeWebService);
  private readonly native = inject(NativeApi, { optional: true });
  private readonly dialogs = inject(DialogUtilityService);

  async canScan(): Promise<boolean> {
    return !environment.isNative || !!(await this.native?.barcodeScanner.showQRScan());
  }

  /** Nothing when the scan was given up. `justRead` may still be held before the camera. */
  async scan(justRead?: string): Promise<string | undefined> {
    const scanner = await this.web.loadScannerComponent;
    if (scanner) {
      const dialog = this.dialogs.openDialogInsideZone<unknown, string>(scanner.QrCodeScannerDialogComponent, { justRead }, 'md');
      return firstValueFrom(dialog.afterClosed());
    }
    const result = await this.native?.barcodeScanner.qrCodeScan(justRead);
    return result?.cancelled ? undefined : result?.text;
  }
}
