/*
 * Gathers the settings and state for uploaders, cropped pictures and signature fields. Upload
 * address, allowed extensions and size limit are plain fields for the template, the form controls
 * hold attachments or field configurations, and the uploader callbacks write what happened to a
 * log.
 */
import { JsonPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Extensions, FileSize } from '@app/core/constants/limits';
import { ControlType } from '@app/core/enums/enums';
import type { Attachment } from '../../attachments/attachment';
import { CustomFieldComponent } from '../../custom-fields/custom-field.component';
import type { FieldConfig } from '../../custom-fields/field-config';
import { ImageUploaderComponent } from '../../custom-fields/files/image-uploader.component';
import { Validators } from '../../forms/validators';
import type { UploaderOptions } from '../../upload/upload-records';
import { UploaderComponent } from '../../upload/uploader.component';
import { UploaderWzCropComponent } from '../../upload/uploader-wz-crop.component';

/** Files, pictures and what a person draws. They go to the method that takes the files of public forms. */
@Component({
  imports: [
    CustomFieldComponent,
    ImageUploaderComponent,
    JsonPipe,
    ReactiveFormsModule,
    UploaderComponent,
    UploaderWzCropComponent,
  ],
  templateUrl: './files.gallery.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FilesGallery {
  readonly address = 'Core/Form/UploadFieldFile';
  readonly attachments = Extensions.attachments;
  readonly maxSize = FileSize.threeMB;
  readonly banner = new FormControl<Attachment | null>(null);
  /**
   * Reads address while the class is being initialized, so address has to be declared above it.
   */
  readonly bannerOptions = { uploadUrl: this.address, hasAltText: true };
  /**
   * The value of each control is a whole field configuration. The required rule sits in that
   * configuration's validations; the FormControl itself is given no validator.
   */
  readonly form = new FormGroup({
    card: new FormControl<FieldConfig>({
      ControlType: ControlType.FileUploader,
      Alias: 'Insurance card',
      validations: [Validators.requiredValidators[0]],
    }),
    signature: new FormControl<FieldConfig>({
      ControlType: ControlType.Signature,
      Alias: 'Signature',
      validations: [Validators.requiredValidators[0]],
    }),
  });
  /**
   * Both callbacks log only the first file of an event and expect at least one, as destructuring
   * an empty list would throw. They may refer to log, declared further down, because they run only
   * after the class is initialized.
   */
  readonly listOptions: UploaderOptions = {
    success: ({ response, files: [{ name }] }) => this.log.push(`${name}: ${response.Type}`),
    remove: ({ files: [{ name }] }) => this.log.push(`${name}: removed`),
  };
  /**
   * Grows in place and keeps the same reference, so anything that compares references alone would
   * miss new lines.
   */
  readonly log: string[] = [];
  cover = '';
  photo = '';
}
