import { ChangeDetectionStrategy, Component, Input, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Extensions } from '@app/core/constants/limits';
import type { AttachmentType } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { FieldMessageComponent } from '@app/shared/custom-fields/field-message.component';
import type { UploaderOptions } from '@app/shared/upload/upload-records';
import { UploaderComponent } from '@app/shared/upload/uploader.component';

/** The files that go with an e-mail or a notification; each is uploaded as soon as it is chosen. */
@Component({
  selector: 'pn-message-attachments',
  imports: [FieldLabelComponent, FieldMessageComponent, TranslatePipe, UploaderComponent],
  template: `
    <lbl [label]="'emailPage.attachFiles' | translate" />
    <pn-uploader
      [ActionUrl]="actionUrl"
      [extentions]="extensions"
      [maxSize]="maxSize"
      [allowMultiple]="true"
      [options]="options"
    />
    <pn-field-message [key]="uploader()?.lacksFile ? 'validationsMsg.fileNotAttached' : ''" />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AttachmentsFieldComponent {
  @Input({ required: true }) actionUrl!: string;
  /** In bytes, for each file. */
  @Input({ required: true }) maxSize!: number;
  @Input({ required: true }) attachmentType!: AttachmentType;

  /** The files that the service has taken. */
  files: Attachment[] = [];
  protected readonly extensions = Extensions.attachments;
  protected readonly options: UploaderOptions = {
    success: ({ files: [{ name, uid, size }], response }) => {
      if (response.Type !== 'success') return;
      const AttachmentId = response.ResultData as number;
      this.files = [
        ...this.files,
        { Path: '', FileName: name, Uid: uid, AttachmentId, Size: size, AttachmentType: this.attachmentType },
      ];
    },
    remove: ({ files: [{ uid }] }) => (this.files = this.files.filter(({ Uid }) => Uid !== uid)),
  };
  protected readonly uploader = viewChild(UploaderComponent);

  /** A message that is sent now would go without a file that was chosen. */
  get isIncomplete(): boolean {
    const uploader = this.uploader();
    return !!uploader && (uploader.inProgress || uploader.lacksFile);
  }
}
