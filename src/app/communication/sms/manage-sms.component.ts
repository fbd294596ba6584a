import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { map } from 'rxjs';
import { FormFields } from '@app/core/constants/fields';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import { FreeMoment } from '@app/core/prompts/free-moment';
import { environment } from '@app/core/settings/environment';
import { isLoaded } from '@app/core/start/until-loaded';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility, type Toast } from '@app/core/utilities/notifications.utility';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { InternalIdHelpDirective } from '@app/shared/directives/help.directives';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CommunicationService } from '../communication.service';
import { MESSAGE_DIALOG, MessageDialog } from '../compose/message-dialog';
import { PlaceholderPickerComponent } from '../compose/placeholder-picker.component';
import { Recipients } from '../compose/recipients';
import { TextAreaService } from '../compose/text-area.service';
import { type InitSmsDto, type MessageRecipient, type SmsDialogDataDto, SmsType } from '../records/communication-records';
import type { MessageDialogData } from '../records/message-dialog-data';
import { NativeSmsService } from './native-sms.service';
import { RecorderComponent } from './recorder.component';
import { sentText, SmsCounter, withoutPlaceholders } from './sms-counter';
import { SmsCounterComponent } from './sms-counter.component';
import { smsDto, type StoredVoice } from './sms-dto';
import type { VoiceRecording } from './voice-recording';

const USUAL_PLACEHOLDERS = [FormFields.firstName, FormFields.lastName, FormFields.email];

/** Each of them comes back. */
let refusedTexts = 0;

interface SmsDialogData extends MessageDialogData {
  /** What was written in a dialog that has closed, and whose send in the background was refused or got no answer. */
  former?: ReturnType<ManageSmsComponent['written']>;
}

/** Sends a text or a voice message to the people that a page has chosen, through the service or from the phone itself. */
@Component({
  selector: 'pn-manage-sms',
  imports: [
    MESSAGE_DIALOG,
    IconComponent,
    InternalIdHelpDirective,
    MatInputModule,
    MatRadioModule,
    MultiSelectComponent,
    PlaceholderPickerComponent,
    RecorderComponent,
    SelectComponent,
    SmsCounterComponent,
  ],
  templateUrl: './manage-sms.component.html',
  styleUrl: '../compose/message-dialog.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageSmsComponent extends MessageDialog<string> {
  protected readonly hasRecorder = isLoaded(() => import('./recorder.component'));
  private readonly notifications = inject(NotificationsUtility);
  private readonly communication = inject(CommunicationService);
  private readonly translate = inject(TranslateService);
  private readonly phone = inject(NativeSmsService);
  private readonly hub = inject(ModalCommunication);
  private readonly dialogs = inject(DialogService);
  private readonly freeMoment = inject(FreeMoment);

  /** What stands in it was typed in the dialog before, and closing it asks as if it had been typed here. */
  protected readonly hasComeBack = !!(this.data as SmsDialogData).former;
  readonly model = {
    start: null as InitSmsDto | null,
    /** The message parts that the church can still send, as far as that is known and counted. */
    credit: Infinity,
    recording: null as VoiceRecording | null,
    /** Kept, so that sending again after a lost answer is the very same request and goes out once. */
    storedVoice: undefined as StoredVoice | undefined,
    isRecorderValid: true,
    usersToNotify: [] as number[],
  };
  readonly form = new FormGroup({
    Type: new FormControl(SmsType.Sms, { nonNullable: true }),
    SendFromMobile: new FormControl({ value: environment.isNative, disabled: !environment.isNative }, { nonNullable: true }),
    Message: new FormControl<string | null>(null, Validators.requiredValidators),
  });
  readonly recipients = new Recipients<string, MessageRecipient>(this.requests, this.data.filter, (filter) =>
    this.askForRecipients<SmsDialogDataDto>(filter).pipe(
      map((answer) => {
        this.model.credit = answer?.HasSmsIntegration ? Infinity : (answer?.SmsCredit ?? Infinity);
        return answer && (answer.MemberList ?? []);
      }),
    ),
  );
  protected readonly wording = {
    count: 'messagePage.newMessageModal.sendMessageToMemebershaveMobileLabel',
    noneFound: 'messagePage.newMessageModal.noMembersWithValidNumber',
    noneChosen: 'communication.chooseRecipient',
  };
  protected readonly types = [
    new KeyValue(SmsType.Sms, this.translate.instant('messagePage.newMessageModal.textMsg')),
    new KeyValue(SmsType.Voice, this.translate.instant('messagePage.newMessageModal.voiceMsg')),
  ];
  protected readonly rights = inject(PermissionService).holders.members;
  /** The phone itself sends texts only. */
  protected readonly offersVoice = this.rights.sms && !inject(Globals).currentUserSettingsVm?.IsInsideEgypt;
  protected readonly textArea = inject(TextAreaService);

  override ngOnInit(): void {
    const { former } = this.data as SmsDialogData;
    if (former) return this.takeOver(former);
    this.requests.load(this.communication.initSMS(), (start) => (this.model.start = start));
    super.ngOnInit();
  }

  get isVoice(): boolean {
    return this.form.controls.Type.value === SmsType.Voice;
  }

  /** A voice message always goes through the service. */
  get isFromPhone(): boolean {
    return this.form.controls.SendFromMobile.value && !this.isVoice;
  }

  get isMessageContainsFormFields(): boolean {
    return USUAL_PLACEHOLDERS.some((placeholder) => this.text.includes(placeholder));
  }

  private get text(): string {
    return sentText(this.form.controls.Message.value?.trim() ?? '');
  }

  /** Each choice of Voice begins with an empty recorder. */
  onMessageTypeChanged(): void {
    const { Message } = this.form.controls;
    Message.setValidators(this.isVoice ? null : Validators.requiredValidators);
    Message.updateValueAndValidity();
    this.takeRecording(null);
  }

  /** The phone can't fill in placeholders. */
  changeSendWay(): void {
    if (this.isFromPhone && this.isMessageContainsFormFields) this.form.controls.Message.setValue('');
  }

  takeRecording(recording: VoiceRecording | null): void {
    Object.assign(this.model, { recording, storedVoice: undefined, isRecorderValid: true });
  }

  sendSms(): void {
    const { model } = this;
    model.isRecorderValid = !this.isVoice || !!model.recording;
    if (!this.validate(!this.isFromPhone) || !model.isRecorderValid) return;
    if (this.isFromPhone) void this.sendFromPhone();
    else if (!this.hasCredit()) return;
    else if (model.recording && !model.storedVoice) this.uploadAndSend(model.recording);
    else this.sendThroughService();
  }

  /** A send to many people runs in the background after the dialog has closed, so what would be refused is said now. */
  private hasCredit(): boolean {
    const { credit } = this.model;
    const partsEach = this.isVoice ? 1 : SmsCounter.count(withoutPlaceholders(this.text)).messages;
    // A couple with one phone gets the text once.
    const phones = new Set(this.recipients.chosen.map(({ Value }) => Value?.replace(/\D/g, '')));
    const needed = Math.max(partsEach, 1) * phones.size;
    if (needed <= credit) return true;
    this.notifications.showMessage(
      this.translate.instant('messagePage.newMessageModal.notEnoughCredit', { needed, credit }),
      'error',
    );
    // More may have been bought meanwhile, so the next press leaves it to the service.
    this.model.credit = Infinity;
    return false;
  }

  private uploadAndSend(recording: VoiceRecording): void {
    this.perform(this.communication.saveVoiceFile(recording), ({ ResultData: id }) => {
      if (!id) return;
      this.model.storedVoice = { id, minutes: recording.length };
      this.sendThroughService();
    });
  }

  private sendThroughService(): void {
    const sms = smsDto(
      { ...this.form.getRawValue(), UsersToNotify: this.model.usersToNotify },
      this.schedule,
      this.model.storedVoice,
    );
    const request = this.communication.sendSms(sms, this.recipients.chosenIds, (answer) => this.endedInBackground(answer));
    this.send(request, () => this.callBackAfterSend(false));
  }

  /**
   * The dialog has closed by now. A message that didn't go, or may not have gone, comes back in a new one, once nothing
   * else is being written. That may take long, so a lost answer is told at once, as a refusal is.
   */
  private endedInBackground(answer: JsonActionResult | null): void {
    if (isAccepted(answer)) return this.hub.announceSmsChanged();
    this.isUnanswered ||= !answer;
    const toast = answer ? null : this.tellUnanswered();
    const data = { ...this.data, former: this.written() } satisfies SmsDialogData;
    this.freeMoment.for(`text ${refusedTexts++}`, 0).subscribe(() => {
      if (toast) this.notifications.clearNotification(toast);
      void this.dialogs.openSmsDialog(data);
    });
  }

  private tellUnanswered(): Toast | undefined {
    const lasting = { timeOut: 0, extendedTimeOut: 0, closeLabel: this.translate.instant('home.dismiss') };
    return this.notifications.showMessage(this.translate.instant('communication.mayHaveGoneOut'), 'error', lasting);
  }

  written() {
    const { model, schedule, recipients, isUnanswered } = this;
    return {
      form: this.form.getRawValue(),
      model: { ...model },
      schedule: { ...schedule },
      recipients: recipients.choice,
      isUnanswered,
    };
  }

  /** Everything stays as it was, so that sending again is the very same request and goes out once. */
  private takeOver(former: ReturnType<ManageSmsComponent['written']>): void {
    this.form.setValue(former.form);
    this.onMessageTypeChanged();
    Object.assign(this.model, former.model);
    Object.assign(this.schedule, former.schedule);
    this.recipients.takeOver(former.recipients);
    this.isUnanswered = former.isUnanswered;
  }

  private async sendFromPhone(): Promise<void> {
    const numbers = this.recipients.chosen.flatMap(({ Value }) => Value || []);
    if (!(await this.phone.send(numbers, this.text))) return;
    this.requests.save(this.communication.logSendSmsFromMobile(numbers.length));
    this.closeDialog();
    this.callBackAfterSend(true);
  }

  private callBackAfterSend(isSentFromPhone: boolean): void {
    this.hub.announceSmsChanged();
    this.data.callBackAfterSend?.(isSentFromPhone);
  }
}
