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

/** A new photo or one that the phone has; nothing when the person gives up. A camera that can't be used says so. */
export async function takePhoto(): Promise<File | undefined> {
  const text = (key: string) => appInjector.get(TranslateService).instant(key);
  try {
    const { webPath } = await Camera.getPhoto(false, {
      promptLabelHeader: text('manageMemberFields.fields.Photo'),
      promptLabelPhoto: text('common.selectPhoto'),
      promptLabelPicture: text('common.takePhoto'),
      promptLabelCancel: text('common.cancel'),
    });
    return webPath ? await photoAt(webPath) : undefined;
  } catch (error) {
    // The plug-in names the camera when it is refused, and when there is none.
    if (/camera/i.test((error as Error).message)) void Toast.show({ text: text('qrScanner.noCameraOnPhone'), duration: 'long' });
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
