import { inject, Injectable, Injector } from '@angular/core';
import { BaseObject } from '@app/core/base/base-object';
import { Extensions } from '@app/core/constants/limits';
import { BaseApiService } from '@app/core/data/base-api.service';
import { DownloadedFile } from '@app/core/data/downloaded-file';
import { tellFailure } from '@app/core/data/failures';
import { DownloadService } from '@app/core/native/download.service';
import { environment } from '@app/core/settings/environment';

/** The server's record of a stored file; the whole of it goes back to fetch the file. */
export interface StoredFile {
  FileName: string;
  [field: string]: unknown;
}

/** Decides what a click on a stored file does: an image opens, a document is saved, anything else is the browser's. */
@Injectable({ providedIn: 'root' })
export class AttachmentService extends BaseObject {
  private readonly injector = inject(Injector);
  private readonly downloads = inject(DownloadService);
  private readonly people = new BaseApiService('AttachmentService', 'Core/Member');
  private readonly forms = new BaseApiService('AttachmentService', 'Core/Form');

  constructor() {
    super('AttachmentService');
  }

  /** The phone app can open only what it knows. */
  isClickable({ FileName }: StoredFile): boolean {
    return !environment.isNative || this.isAttachmentFile(FileName);
  }

  /** `isForms`: the file came with the submission of a form. */
  getFile(file: StoredFile, isForms = false): void {
    if (!this.isClickable(file)) return;
    const owner = isForms ? this.forms : this.people;
    owner.dataService.getFile(owner.createPostRequest('GetFile', file)).subscribe({
      next: (fetched) => fetched && void this.present(fetched),
      error: (failure) => this.logError('GetFile', failure),
    });
  }

  isImageFile(name: string): boolean {
    return endsWithOne(
      name,
      Extensions.images.map((extension) => `.${extension}`),
    );
  }

  isAttachmentFile(name: string): boolean {
    return endsWithOne(name, Extensions.attachments);
  }

  private async present(file: DownloadedFile): Promise<void> {
    if (this.isImageFile(file.fileName)) await this.openPreview(file);
    else if (!environment.isNative || this.isAttachmentFile(file.fileName)) {
      void this.downloads.save(file);
    }
  }

  /** The preview is larger than the forms that may never open it. */
  private async openPreview(file: DownloadedFile): Promise<void> {
    try {
      const [{ DialogUtilityService }, { FilePreviewDialogComponent }] = await Promise.all([
        import('../dialogs/dialog-utility.service'),
        import('./file-preview-dialog.component'),
      ]);
      this.injector.get(DialogUtilityService).openDialogInsideZone(FilePreviewDialogComponent, file, 'md');
    } catch (failure) {
      tellFailure(failure);
    }
  }
}

function endsWithOne(name: string, endings: readonly string[]): boolean {
  return endings.some((ending) => name.toLowerCase().endsWith(ending));
}
