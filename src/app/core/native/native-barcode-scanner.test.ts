import { NativeBarcodeScanner } from './native-barcode-scanner';
import { installPhone, PhoneOptions } from './testing/phone-bridge';

describe("the phone's scanner", () => {
  const setUp = (options: PhoneOptions) => {
    const [tellNoCamera, reportError] = [vi.fn(), vi.fn()];
    return {
      phone: installPhone(options),
      scanner: new NativeBarcodeScanner(tellNoCamera, reportError),
      tellNoCamera,
      reportError,
    };
  };

  it.each(['ios', 'android'] as const)('reads a code on %s, and nothing when it is closed', async (platform) => {
    const { phone, scanner, tellNoCamera } = setUp({ platform });
    phone.held = '17';
    expect(await scanner.qrCodeScan()).toEqual({ cancelled: false, text: '17' });
    phone.dismisses = true;
    expect(await scanner.qrCodeScan()).toEqual({ cancelled: true, text: '' });
    expect(tellNoCamera).not.toHaveBeenCalled();
  });

  it('waits for another card while the one that was just read is still held', async () => {
    const { phone, scanner } = setUp({ platform: 'android' });
    phone.held = '17';
    const next = scanner.qrCodeScan({ justRead: '17' });
    await new Promise((resolve) => setTimeout(resolve, 1000));
    phone.held = '18';
    expect(await next).toEqual({ cancelled: false, text: '18' });
  });

  it('says so when the person refuses the camera', async () => {
    const { scanner, tellNoCamera, reportError } = setUp({ platform: 'android', refuses: ['camera'] });
    expect(await scanner.qrCodeScan()).toEqual({ cancelled: true, text: '' });
    expect([tellNoCamera.mock.calls.length, reportError.mock.calls.length]).toEqual([1, 0]);
  });
});
