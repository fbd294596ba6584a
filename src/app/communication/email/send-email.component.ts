import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { map } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { FileSize } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';
import { AttachmentType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { Attachment } from '@app/shared/attachments/attachment';
import { SelectComponent } from '@app/shared/controls/select.component';
import { Validators } from '@app/shared/forms/validators';
import { CommunicationService } from '../communication.service';
import { AttachmentsFieldComponent } from '../compose/attachments-field.component';
import { MESSAGE_DIALOG, MessageDialog } from '../compose/message-dialog';
import { Recipients } from '../compose/recipients';
import { type EmailDialogDataDto, type SendEmailDto, SenderEmailType } from '../records/communication-records';
import { type LetterTemplateDto, LetterTemplateType } from '../records/letter-template-records';
import { TemplateBuilderComponent } from '../templates/template-builder.component';

/** Writes one e-mail to the people that a page has chosen. */
@Component({
  selector: 'pn-send-email',
  imports: [MESSAGE_DIALOG, AttachmentsFieldComponent, SelectComponent, TemplateBuilderComponent],
  templateUrl: './send-email.component.html',
  styleUrl: '../compose/message-dialog.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SendEmailComponent extends MessageDialog<string> {
  private readonly user = inject(Globals).currentUserSettingsVm;
  private readonly communication = inject(CommunicationService);

  readonly model = {
    emailTemplateDto: { TemplateType: LetterTemplateType.Mail } as LetterTemplateDto,
    canSendEmail: !this.user?.IsChurchServicePendingApproval,
    /** Empty where there is nothing to choose. */
    senderEmails: [] as KeyValue<SenderEmailType, string>[],
  };
  readonly form = new FormGroup({
    Subject: new FormControl('', Validators.requiredValidators),
    Body: new FormControl('', Validators.requiredValidators),
    ChoosenEmail: new FormControl(SenderEmailType.ChurchEmail, { nonNullable: true }),
  });
  readonly recipients = new Recipients<string>(this.requests, this.data.filter, (filter) =>
    this.askForRecipients<EmailDialogDataDto>(filter).pipe(
      map((answer) => {
        if (answer) this.setSenderEmails(answer.EmailReplyTo);
        return answer && (answer.MembersList ?? []);
      }),
    ),
  );
  protected readonly wording = {
    count: 'emailPage.sendEmailToMemebershaveEmailAddress',
    noneFound: 'emailPage.noMembersWithValidEmail',
    noneChosen: 'communication.chooseRecipient',
  };
  protected readonly upload = {
    url: Actions.Core.Communication.uploadEmailAttachment,
    maxSize: FileSize.twentyMB,
    type: AttachmentType.Email,
  };

  sendEmail(AttachedFilesPaths: Attachment[]): void {
    if (!this.validate()) return;
    const { schedule } = this;
    const { Subject, Body, ChoosenEmail } = this.form.getRawValue();
    const email: SendEmailDto = {
      Id: 0,
      SelectedIds: [],
      Subject: Subject!.trim(),
      Body: Body!.trim(),
      SendDate: schedule.isOn ? schedule.text : schedule.openedOn,
      IsScheduledEmail: schedule.isOn,
      AttachedFilesPaths,
      sendTime: schedule.time,
      ChoosenEmail,
    };
    this.send(this.communication.sendEmail(email, this.recipients.chosenIds), () => this.data.callBackAfterSend?.());
  }

  private setSenderEmails(churchEmail: string | null): void {
    const ownEmail = this.user?.UserEmail;
    this.model.senderEmails =
      churchEmail && ownEmail && churchEmail !== ownEmail
        ? [new KeyValue(SenderEmailType.ChurchEmail, churchEmail), new KeyValue(SenderEmailType.UserEmail, ownEmail)]
        : [];
  }
}
