import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { map, of } from 'rxjs';
import { FileSize } from '@app/core/constants/limits';
import { AttachmentType } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';
import { Validators } from '@app/shared/forms/validators';
import { AttachmentsFieldComponent } from '../compose/attachments-field.component';
import { MESSAGE_DIALOG, MessageDialog } from '../compose/message-dialog';
import { PlaceholderPickerComponent } from '../compose/placeholder-picker.component';
import { Recipients } from '../compose/recipients';
import { TextAreaService } from '../compose/text-area.service';
import { NotificationService } from '../notification.service';
import type { PlaceholderField } from '../records/communication-records';
import { NOTIFICATION_SUBJECT_LENGTH, type NotificationDialogDataDto } from '../records/notification-records';

/** Writes a notification to those of the chosen people who have an account. */
@Component({
  selector: 'pn-push-notification',
  imports: [MESSAGE_DIALOG, AttachmentsFieldComponent, MatInputModule, PlaceholderPickerComponent],
  templateUrl: './push-notification.component.html',
  styleUrl: '../compose/message-dialog.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PushNotificationComponent extends MessageDialog<number> {
  readonly model = { formFields: [] as PlaceholderField[] | null };
  readonly form = new FormGroup({
    Subject: new FormControl('', Validators.requiredValidators),
    Body: new FormControl('', Validators.requiredValidators),
  });
  readonly recipients = new Recipients<number>(this.requests, this.data.filter, (filter) => {
    const { url, filter: given, usersList = [] } = this.data;
    const answer = url && given ? this.askForRecipients<NotificationDialogDataDto>(filter) : of({ UserList: usersList });
    return answer.pipe(map((found) => found && (found.UserList ?? []).map(({ Key, Value }) => ({ Id: Key, FullName: Value }))));
  });
  protected readonly wording = {
    count: 'notifications.sendNotificationToUsersLabel',
    noneFound: 'notifications.noUsersFound',
    noneChosen: 'notifications.usersRequired',
  };
  protected readonly upload = {
    url: '/Core/Notification/UploadNotificationAttachment',
    maxSize: FileSize.twoMB,
    type: AttachmentType.Notification,
  };
  protected readonly subjectLength = NOTIFICATION_SUBJECT_LENGTH;
  protected readonly textArea = inject(TextAreaService);
  private readonly service = inject(NotificationService);

  constructor() {
    super();
    this.requests.load(this.service.listProfileFieldsForNotifications(), (fields) => (this.model.formFields = fields));
  }

  sendNotification(AttachedFilesPaths: Attachment[]): void {
    if (!this.validate()) return;
    const { schedule } = this;
    const { Subject, Body } = this.form.getRawValue();
    const request = this.service.sendUsersNotification({
      Subject: Subject!.trim(),
      Body: Body!.trim(),
      AttachedFilesPaths,
      IsScheduled: schedule.isOn,
      SendDate: schedule.text,
      sendTime: schedule.time,
      UsersIds: this.recipients.chosenIds,
    });
    this.send(request, () => this.data.callBack?.(true));
  }
}
