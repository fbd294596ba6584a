import type { BarcodeDetector } from 'qr/decode.js';

type DetectorClass = typeof BarcodeDetector;

/** The browser's own detector of QR codes, or one that stands in for it where the browser has none. */
export async function createQrReader(): Promise<BarcodeDetector> {
  const own = (globalThis as { BarcodeDetector?: DetectorClass }).BarcodeDetector;
  const isEnough = (await own?.getSupportedFormats())?.includes('qr_code');
  const Detector = own && isEnough ? own : (await import('qr/decode.js')).BarcodeDetector;
  return new Detector({ formats: ['qr_code'] });
}
