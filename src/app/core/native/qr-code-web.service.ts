import { Injectable } from '@angular/core';
import { environment } from '../settings/environment';

/** Where screens get the browser's QR code scanner. The phone app has its own: `barcodeScanner` of `NativeApi`. */
@Injectable({ providedIn: 'root' })
export class QrCodeWebService {
  get loadScannerComponent() {
    return environment.isNative ? null : import('@app/shared/qr-scanner/qr-code-scanner-dialog.component');
  }
}
