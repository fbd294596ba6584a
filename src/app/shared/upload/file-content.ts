import { appInjector } from '@app/core/base/app-injector';
import { Camera, Toast } from '@app/core/native/device-groups';
import { TranslateService } from '@app/core/translate/translate.service';

/** The content as a `data:` URL. */
export function dataUrlOf(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(content);
  });
}

/** What the phone's camera rejects with when the person refuses it, and when there is none. */
const NO_CAMERA = ['OS-PLUG-CAMR-0003', 'OS-PLUG-CAMR-0007'];

/** A photo from the phone's camera; nothing when the person gives up. A camera that can't be used says so. */
export async function takePhoto(): Promise<File | undefined> {
  try {
    const { webPath } = await Camera.getPhoto();
    return webPath ? await photoAt(webPath) : undefined;
  } catch (error) {
    const text = () => appInjector.get(TranslateService).instant('qrScanner.noCameraOnPhone');
    if (NO_CAMERA.includes((error as { code?: string }).code ?? '')) void Toast.show({ text: text(), duration: 'long' });
    return undefined;
  }
}

/** The photo that the camera has left at a local address. */
async function photoAt(address: string): Promise<File> {
  // The web view doesn't find a folder behind a doubled slash.
  const content = await (await fetch(address.replace('//_', '/_'))).blob();
  const name = address.slice(address.lastIndexOf('/') + 1);
  return new File([content], name, { type: `image/${name.slice(name.lastIndexOf('.') + 1)}` });
}
