import type { CapacitorBarcodeScannerOptions, CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { isShellNewerThan } from './shell-version';

export interface ScanResult {
  cancelled: boolean;
  text: string;
}

/** What the plug-in's own script completes them with: an iPhone refuses options that lack one. */
const OPTIONS: CapacitorBarcodeScannerOptions = {
  // QR codes.
  hint: 0,
  scanInstructions: ' ',
  scanButton: false,
  scanText: ' ',
  cameraDirection: 1,
  scanOrientation: 3,
};

/** What the scanner rejects with when the person closes it, and when they refuse the camera. */
const [CANCELLED, REFUSED] = ['OS-PLUG-BARC-0006', 'OS-PLUG-BARC-0007'];

/** The phone's scanner reads a card that is still held as soon as it opens. Once away for so long, the card counts again. */
const AWAY = 4000;
/** Before the camera looks anew whether the card is gone. */
const PAUSE = 1500;

let scanner: { plugin: CapacitorBarcodeScannerPlugin } | undefined;

/** The phone's own QR code scanner. */
export class NativeBarcodeScanner {
  constructor(
    private readonly tellNoCamera: () => void,
    private readonly reportError: (error: unknown) => void,
  ) {}

  /** What was just read may still be held before the camera. A scanner that can't open says so and counts as given up. */
  async qrCodeScan(held: { justRead?: string } = {}): Promise<ScanResult> {
    for (let seen = Date.now(); ; seen = Date.now()) {
      const result = await this.scanOnce();
      if (result.cancelled || result.text !== held.justRead || Date.now() - seen > AWAY) return result;
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }

  showQRScan(): Promise<boolean> {
    return isShellNewerThan({ ios: '2.0.2', android: '2.1.2' });
  }

  private async scanOnce(): Promise<ScanResult> {
    // The plug-in's own script also carries a browser scanner, which the phone never needs.
    scanner ??= { plugin: (await import('@capacitor/core')).registerPlugin('CapacitorBarcodeScanner') };
    try {
      return { cancelled: false, text: (await scanner.plugin.scanBarcode(OPTIONS)).ScanResult };
    } catch (error) {
      const { code } = error as { code?: string };
      if (code !== CANCELLED) this.tellNoCamera();
      if (code !== CANCELLED && code !== REFUSED) this.reportError(error);
      return { cancelled: true, text: '' };
    }
  }
}
