/*
 * Shows the picture that the dialog was opened with, and can save it or hand it to the phone's
 * sharing. The file's blob feeds the image on screen through an object URL that lives as long as
 * the dialog, while sharing uses the file's bytes written out as a base64 `data:` URL.
 */
import { ChangeDetectionStrategy, Component, inject, OnDestroy } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DownloadedFile } from '@app/core/data/downloaded-file';
import { DownloadService } from '@app/core/native/download.service';
import { NativeApi } from '@app/core/native/native-api';
import { environment } from '@app/core/settings/environment';
import { ModalTemplateComponent } from '../dialogs/modal-template.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';
import { ExportButtonComponent } from '../table/export-button.component';

/** A stored picture in full size, to keep or to pass on. */
@Component({
  imports: [ExportButtonComponent, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  templateUrl: './file-preview-dialog.component.html',
  styleUrl: './file-preview-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FilePreviewDialogComponent implements OnDestroy {
  readonly file = inject<DownloadedFile>(MAT_DIALOG_DATA);
  /**
   * Reads `file`, so it must stay below it.
   */
  readonly model = { src: URL.createObjectURL(this.file.blob), isNative: environment.isNative };
  private readonly downloads = inject(DownloadService);
  /**
   * Null where nobody provides the native API; `share` then does nothing.
   */
  private readonly native = inject(NativeApi, { optional: true });

  ngOnDestroy(): void {
    // The browser keeps the blob in memory until its URL is revoked.
    URL.revokeObjectURL(this.model.src);
  }

  download(): void {
    void this.downloads.save(this.file);
  }

  share(): void {
    const { fileName, body } = this.file;
    // 'my.photo.png' gives the extension 'png' and, joined again, 'my-photo'. `pop` takes the
    // extension off `parts`, so it has to run before the join. The attachment service opens this
    // dialog just for names with an image ending, so there is a point to split at.
    const parts = fileName.split('.');
    const extension = parts.pop();
    const picture = `data:image/${extension};base64,${base64Of(body)}`;
    void this.native?.social.share(`image ${fileName}`, parts.join('-'), picture);
  }
}

function base64Of(body: ArrayBuffer): string {
  // `btoa` wants text with one character for each byte: the bytes 72 and 105 become 'Hi' and then
  // 'SGk='. They are converted one by one, because passing a large picture to
  // `String.fromCharCode` in a single call could exceed the limit on arguments.
  return btoa(Array.from(new Uint8Array(body), (byte) => String.fromCharCode(byte)).join(''));
}
