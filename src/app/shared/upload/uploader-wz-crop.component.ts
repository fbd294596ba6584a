import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  Output,
  ViewChild,
} from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { environment } from '@app/core/settings/environment';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { FULL_WIDTH_ON_PHONES } from '../dialogs/dialog-utility.service';
import { takePhoto } from './file-content';
import { PhotoCropData, PhotoCropDialogComponent } from './photo-crop-dialog.component';

const SIZES = {
  person: { frame: 150, area: 200 },
  service: { frame: 200, area: 250 },
};

/** Has no look of its own: its owner's buttons call `selectFile()`. */
@Component({
  selector: 'pn-Uploader-wz-crop',
  template: `<input #input hidden type="file" [accept]="accept" (change)="$event.stopPropagation(); pick()" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UploaderWzCropComponent {
  @Input() accept = 'image/*';
  /** The photo of a church service, which is larger than a person's. */
  @Input({ transform: booleanAttribute }) isServicePhoto = false;
  /** A square picture as a `data:` URL. */
  @Output() readonly photoCropped = new EventEmitter<string>();

  @ViewChild('input', { static: true }) private readonly input!: ElementRef<HTMLInputElement>;
  private readonly notifications = inject(NotificationsUtility);
  private readonly dialogs = inject(MatDialog);
  private readonly translate = inject(TranslateService);

  async selectFile(): Promise<void> {
    if (!environment.isNative) {
      this.input.nativeElement.click();
      return;
    }
    const photo = await takePhoto();
    if (photo) await this.crop(photo);
  }

  protected pick(): void {
    const { nativeElement } = this.input;
    const file = nativeElement.files?.[0];
    // The same photo can be chosen again.
    nativeElement.value = '';
    if (file) void this.crop(file);
  }

  private async crop(file: File): Promise<void> {
    // The browser turns the photo as its camera was held.
    const photo = await createImageBitmap(file).catch(() => null);
    if (!photo) {
      this.notifications.showMessage(this.translate.instant('validationsMsg.invalidFileExtension'), 'error');
      return;
    }
    const data: PhotoCropData = { photo, ...SIZES[this.isServicePhoto ? 'service' : 'person'] };
    this.dialogs
      .open<PhotoCropDialogComponent, PhotoCropData, string>(PhotoCropDialogComponent, {
        data,
        width: '450px',
        panelClass: FULL_WIDTH_ON_PHONES,
        disableClose: true,
      })
      .afterClosed()
      .subscribe((picture) => {
        photo.close();
        if (picture) this.photoCropped.emit(picture);
      });
  }
}
