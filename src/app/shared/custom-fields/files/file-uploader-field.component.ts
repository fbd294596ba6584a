import { ChangeDetectionStrategy, Component, ElementRef, inject, Input, OnInit, ViewChild } from '@angular/core';
import { Extensions, FileSize } from '@app/core/constants/limits';
import { isAccepted } from '@app/core/data/json-action-result';
import { AttachmentType } from '@app/core/enums/enums';
import type { Attachment } from '../../attachments/attachment';
import type { StoredFileEntry, UploaderOptions, UploadSuccess } from '../../upload/upload-records';
import { UploaderComponent } from '../../upload/uploader.component';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';
import { FieldMessageComponent } from '../field-message.component';

/** One file, uploaded as soon as it is chosen; the value names it at the service. */
@Component({
  selector: 'file-uploader',
  imports: [FieldLabelComponent, FieldMessageComponent, UploaderComponent],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <pn-uploader
      role="group"
      [attr.aria-labelledby]="identifier + '-label'"
      [ActionUrl]="actionUrl"
      [extentions]="extentions"
      [maxSize]="maxFileSize"
      [options]="options"
      [data]="data"
      [files]="files"
      [disabled]="disabled"
    />
    <pn-field-message [key]="invalid ? (missing ? 'validationsMsg.' + missing : errors) : ''" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FileUploaderFieldComponent extends FieldControlBase<Attachment | null | undefined> implements OnInit {
  @Input() extentions: readonly string[] = Extensions.attachments;
  @Input() files: readonly StoredFileEntry[] = [];
  @Input('maxSize') maxFileSize: number = FileSize.fiveMB;
  actionUrl = '';
  /** Goes along with the file. */
  data: Record<string, unknown> | null = null;
  /** Why the chosen file can't go along yet. */
  protected missing: '' | 'stillUploading' | 'fileNotAttached' = '';
  @ViewChild(UploaderComponent) private readonly uploader?: UploaderComponent;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** A form that is sent while the file is on its way, or after it was refused, would go without it: the field holds it back. */
  override ngDoCheck(): void {
    super.ngDoCheck();
    const missing = this.uploader?.inProgress ? 'stillUploading' : this.uploader?.lacksFile ? 'fileNotAttached' : '';
    if (missing === this.missing) return;
    this.missing = missing;
    // The form's validity is drawn already in this round.
    void Promise.resolve().then(() => this.getAbstractControl()?.updateValueAndValidity());
  }

  ngOnInit(): void {
    this.getAbstractControl()?.addValidators(() => (this.missing ? { [this.missing]: true } : null));
    // A field may bring its own handling.
    if (Object.keys(this.options ?? {}).length) return;
    const options: UploaderOptions = {
      // In a form builder the field is only looked at.
      select: () => !this.element.closest('pn-com'),
      success: (event) => this.storeUploadedFile(event),
      remove: () => this.forget(),
    };
    this.options = options;
  }

  override setValue(value: Attachment | null | undefined): void {
    // Whoever takes the old file away may have chosen another one already.
    if (!value && !this.uploader?.inProgress) this.uploader?.clearFiles();
  }

  private storeUploadedFile({ response, files: [file] }: UploadSuccess): void {
    if (!isAccepted(response)) return;
    this.value = {
      AttachmentId: response.ResultData as number,
      AttachmentType: AttachmentType.Member,
      FileName: file.name,
      Path: '',
      Size: file.size,
      Uid: file.uid,
      extension: file.extension,
    };
  }

  private forget(): void {
    this.value = null;
    this.touch();
  }
}
