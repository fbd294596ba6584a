import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  EventEmitter,
  forwardRef,
  inject,
  Input,
  Output,
  ViewChild,
} from '@angular/core';
import { FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { Extensions, FileSize, MEGABYTE } from '@app/core/constants/limits';
import { isAccepted } from '@app/core/data/json-action-result';
import { AttachmentType } from '@app/core/enums/enums';
import { AltImageComponent } from '../../alt-image/alt-image.component';
import type { Attachment } from '../../attachments/attachment';
import { IconComponent } from '../../icon/icon.component';
import { SrcDirective } from '../../images/src.directive';
import type { UploaderOptions, UploadSuccess } from '../../upload/upload-records';
import type { UploadedPicture } from '../../upload/uploaded-picture';
import { UploaderComponent } from '../../upload/uploader.component';

export interface ImageUploaderOptions {
  /** The path of the method that takes the picture. */
  uploadUrl: string;
  hasAltText: boolean;
  attachmentType: AttachmentType;
  extentions: readonly string[];
  /** The recommended size in pixels. */
  dimensions: { x: number; y: number };
  addImgTextKey: string;
  /** In bytes. */
  maxFileSize: number;
}

const defaults: ImageUploaderOptions = {
  uploadUrl: '',
  hasAltText: false,
  attachmentType: AttachmentType.Member,
  extentions: Extensions.images,
  dimensions: { x: 800, y: 250 },
  addImgTextKey: 'schedulePage.addImage',
  maxFileSize: FileSize.threeMB,
};

/** A banner: shows its picture, and lets a person add, replace or remove it. */
@Component({
  selector: 'pn-image-uploader',
  imports: [
    AltImageComponent,
    FormsModule,
    IconComponent,
    MatMenuModule,
    MatProgressBar,
    SrcDirective,
    TranslatePipe,
    UploaderComponent,
  ],
  templateUrl: './image-uploader.component.html',
  styleUrl: './image-uploader.component.scss',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ImageUploaderComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ImageUploaderComponent extends BaseValueAccessor<Attachment> {
  @Output() readonly base64Change = new EventEmitter<string>();
  @Output() readonly removeImage = new EventEmitter<void>();

  autoUpload = true;
  isDisabled = false;
  protected settings = defaults;
  protected picture = '';
  protected percent = 0;
  protected readonly handlers: UploaderOptions = { success: (event) => this.successUpload(event) };
  @ViewChild(UploaderComponent, { static: true }) private readonly uploader!: UploaderComponent;

  constructor() {
    super(inject(ChangeDetectorRef));
    this.innerValue = {};
  }

  @Input() set options(options: Partial<ImageUploaderOptions> | null | undefined) {
    this.settings = { ...defaults, ...options };
  }

  /** For a page that keeps the picture itself, as a `data:` URL: nothing is uploaded then. */
  @Input() set base64(picture: string | null | undefined) {
    this.autoUpload = false;
    this.picture = picture ?? '';
  }

  /** A path at the service or a `data:` URL. */
  get headerPreviewData(): string {
    return this.picture || this.value.Path || '';
  }

  /** A form that is saved meanwhile would go without the picture. */
  get isUploading(): boolean {
    return this.uploader.inProgress;
  }

  protected get sizeLimit(): number {
    return this.settings.maxFileSize / MEGABYTE;
  }

  protected get errorKey(): string {
    const { failure } = this.uploader;
    return failure === 'invalidMaxFileSize' ? 'validationsMsg.maxContentSize' : `validationsMsg.${failure}`;
  }

  override writeValue(value: Attachment | null | undefined): void {
    super.writeValue(value ?? {});
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.changeDetector?.markForCheck();
  }

  addPhoto(): void {
    this.percent = 0;
    void this.uploader.clickToUpload();
  }

  clearBanner(): void {
    this.uploader.clearFiles();
    this.picture = '';
    this.value = {};
    this.removeImage.emit();
  }

  protected usePicture(picture: string): void {
    if (!this.autoUpload) this.picture = picture;
    this.base64Change.emit(picture);
  }

  protected describe(AltText: string): void {
    this.value = { ...this.value, AltText };
  }

  private successUpload({ response, files: [file] }: UploadSuccess): void {
    if (!isAccepted(response)) return;
    // Some methods answer the id alone, others a record that holds the picture's address, too.
    const stored = response.ResultData as number | UploadedPicture;
    this.value = {
      AttachmentId: typeof stored === 'object' ? stored.AttachmentId : stored,
      AttachmentType: this.settings.attachmentType,
      FileName: file.name,
      Path: file.base64,
      Size: file.size,
      Uid: null,
      AltText: this.value.AltText,
    };
  }
}
