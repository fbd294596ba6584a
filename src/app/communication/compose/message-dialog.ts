import { Directive, ElementRef, inject, OnInit, viewChild } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, tap } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { Actions } from '@app/core/constants/actions';
import { type RequestFailure, tellsItself } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import type { MessageDialogData } from '../records/message-dialog-data';
import type { Recipients } from './recipients';
import { RecipientsFieldComponent } from './recipients-field.component';
import { Schedule } from './schedule';
import { ScheduleFieldComponent } from './schedule-field.component';
import { SendActionsComponent } from './send-actions.component';
import { UnansweredNoticeComponent } from './unanswered-notice.component';

/** What the template of every message dialog is made of. */
export const MESSAGE_DIALOG = [
  FieldLabelComponent,
  ModalTemplateComponent,
  ReactiveFormsModule,
  RecipientsFieldComponent,
  ScheduleFieldComponent,
  ScrollToInvalidControlDirective,
  SendActionsComponent,
  TranslatePipe,
  UnansweredNoticeComponent,
] as const;

/** The base of the e-mail, text and notification dialogs. The template names its form `#formElement`. */
@Directive()
export abstract class MessageDialog<RecipientId> extends OperationDialog<MessageDialogData> implements OnInit {
  abstract readonly recipients: Recipients<RecipientId>;
  abstract readonly form: FormGroup;
  readonly schedule = new Schedule();
  /** A send got no answer, so the message may have gone out. */
  protected isUnanswered = false;

  private isSent = false;
  private readonly api = inject(ApiService);
  private readonly formElement = viewChild.required<ElementRef<HTMLFormElement>>('formElement');

  constructor() {
    super();
    // A stray click or Escape must not throw away what was written.
    inject(MatDialogRef).disableClose = true;
  }

  ngOnInit(): void {
    this.recipients.load();
  }

  protected askForRecipients<Answer>(filter: object): Observable<Answer | null> {
    return this.api.postData<Answer | null>(this.data.url ?? Actions.Core.Member.listMemberUrl, filter);
  }

  /** Shows what is missing and leads to it; true when nothing is. */
  protected validate(usesSchedule = true): boolean {
    // The dialog takes a moment to close, and still hears a second click or a held key.
    if (this.isSent) return false;
    this.formElement().nativeElement.requestSubmit();
    return this.form.valid && this.recipients.chosenIds.length > 0 && (!usesSchedule || this.schedule.isValid);
  }

  /** Closes the dialog once the message is accepted; otherwise it stays as it was written. What may have gone out goes again only after a yes. */
  protected send(request: Observable<JsonActionResult<unknown>>, sent: () => void): void {
    const unanswered = (failure: RequestFailure) => {
      if (!failure.mayBeDone) return;
      tellsItself(failure);
      this.isUnanswered = true;
    };
    const perform = () =>
      this.perform(request.pipe(tap({ error: unanswered })), () => {
        this.isSent = true;
        this.closeDialog();
        sent();
      });
    if (!this.isUnanswered) perform();
    else askToConfirm({ msgKey: 'communication.sendAgain', actionKey: 'common.Yes' }, (isConfirmed) => isConfirmed && perform());
  }
}
