import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { isShellNewerThan } from './shell-version';

export interface ScanResult {
  cancelled: boolean;
  text: string;
}

/** The scanner's number for QR codes. */
const QR_CODE = 0;

/** What the scanner rejects with when the person closes it. */
const CANCELLED = 'OS-PLUG-BARC-0006';

let scanner: { plugin: CapacitorBarcodeScannerPlugin } | undefined;

/** The phone's own QR code scanner. */
export class NativeBarcodeScanner {
  async qrCodeScan(): Promise<ScanResult> {
    // The plug-in's own script also carries a browser scanner, which the phone never needs.
    scanner ??= { plugin: (await import('@capacitor/core')).registerPlugin('CapacitorBarcodeScanner') };
    try {
      const { ScanResult: text } = await scanner.plugin.scanBarcode({
        hint: QR_CODE,
        scanInstructions: ' ',
        cameraDirection: 1,
        scanOrientation: 3,
      });
      return { cancelled: false, text };
    } catch (error) {
      if ((error as { code?: string }).code === CANCELLED) return { cancelled: true, text: '' };
      throw error;
    }
  }

  showQRScan(): Promise<boolean> {
    return isShellNewerThan({ ios: '2.0.2', android: '2.1.2' });
  }
}
