import {
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  EventEmitter,
  forwardRef,
  inject,
  Input,
  Output,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatMenuModule, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { isEmptyImage } from '@app/core/utilities/is-empty-image';
import { IconComponent } from '../icon/icon.component';
import { SrcDirective } from '../images/src.directive';
import { UploaderWzCropComponent } from '../upload/uploader-wz-crop.component';

/** The round picture of a person, group or church. A placeholder marked `defaultImg` inside it stands for no picture. */
@Component({
  selector: 'pn-manage-photo',
  imports: [IconComponent, MatMenuModule, SrcDirective, TranslatePipe, UploaderWzCropComponent],
  templateUrl: './manage-photo.component.html',
  styleUrl: './manage-photo.component.scss',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ManagePhotoComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManagePhotoComponent extends BaseValueAccessor<string | null> {
  @Input({ transform: booleanAttribute }) isMemberPhoto = false;
  /** The field's name, by which the form marks the picture as required. */
  @Input() lblControlName = '';
  /** The new picture as a data URL, or null when it was taken away. */
  @Output() readonly imgChange = new EventEmitter<string | null>();

  isDisabled = false;

  constructor() {
    super(inject(ChangeDetectorRef));
    this.innerValue = null;
  }

  override writeValue(picture: string | null): void {
    super.writeValue(isEmptyImage(picture) ? null : picture);
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.changeDetector!.markForCheck();
  }

  /** Without a picture there is nothing to choose between. */
  edit(menu: MatMenuTrigger, uploader: UploaderWzCropComponent): void {
    this.touch();
    if (this.value) menu.openMenu();
    else void uploader.selectFile();
  }

  setPhoto(picture: string | null): void {
    this.value = picture;
    this.imgChange.emit(picture);
  }
}
