import { inject, Injectable } from '@angular/core';
import type { Directory } from '@capacitor/filesystem';
import { TranslateService } from '../translate/translate.service';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { base64Of } from './base64';
import { App, Filesystem, Utility } from './device-groups';
import { blobOf, DownloadService, FileToSave } from './download.service';
import { NativeApi } from './native-api';

const DOCUMENTS = 'DOCUMENTS' as Directory;

/** Writes files into the phone's documents, in a folder named after the app; an iPhone also offers to share them. */
@Injectable()
export class PhoneDownloadService extends DownloadService {
  private readonly notifications = inject(NotificationsUtility);
  private readonly translate = inject(TranslateService);
  private readonly nativeApi = inject(NativeApi);

  override async save(file: FileToSave): Promise<void> {
    try {
      const { name } = await App.getInfo();
      const path = `${fileNameOnly(name)}/${fileNameOnly(this.getFileNameWzTime(file.fileName))}`;
      await Filesystem.writeFile({ path, directory: DOCUMENTS, recursive: true, data: await dataOf(file) });
      const message = file.saveAsBase64 ? 'imageSavedSuccessfully' : 'fileSavedSuccessfully';
      this.notifications.showMessage(this.translate.instant(`showNotification.${message}`), 'success');
      if (Utility.isIOS) await this.share(path);
    } catch {
      // Without a place for the file there is nothing more to do.
    }
  }

  /** Exports of the same list don't write over each other. */
  getFileNameWzTime(fileName: string): string {
    const now = new Date();
    return fileName.replace('.xls', ` ${now.getHours()}.${now.getMinutes()}.${now.getSeconds()}.xls`);
  }

  private async share(path: string): Promise<void> {
    const { uri } = await Filesystem.getUri(path, DOCUMENTS);
    if (await this.nativeApi.social.shareWithOptions(uri)) await Filesystem.deleteFile(path, DOCUMENTS);
  }
}

async function dataOf({ saveAsBase64, base64Data = '', body }: FileToSave): Promise<string> {
  return saveAsBase64 ? base64Data.slice(base64Data.indexOf(',') + 1) : base64Of(blobOf(body));
}

/** A name never leads to another folder. */
const fileNameOnly = (name: string) => name.replace(/[\\/]/g, '-');
