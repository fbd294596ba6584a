import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, of, switchMap, tap } from 'rxjs';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { FormStatus } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { FormFieldsService, type FormRenderVm, FormsService, type FormUserEntryDto } from '@app/forms';
import { FormFieldsComponent } from '@app/forms/screens';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { typedTextIsSaved } from '@app/shared/guards/typed-text';
import { askBeforeLoss } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BookingFormStrategy } from './booking-form-strategy';
import { checkInFormUrl, type FormAddress, readFormAddress } from './check-in-form-address';
import type { CheckInFormStrategy } from './check-in-form-strategy';
import { NonParticipantsAttendanceStrategy } from './non-participants-attendance-strategy';
import { ParticipantsAttendanceStrategy } from './participants-attendance-strategy';
import { SelfCheckInStrategy } from './self-check-in-strategy';

/** One person's page of the form that an event asks for at check-in or at booking. */
@Component({
  imports: [
    FormFieldsComponent,
    FormsModule,
    IconComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    ScrollToInvalidControlDirective,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './check-in-form.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CheckInFormComponent implements OnInit {
  protected readonly model = {
    formModel: undefined as FormRenderVm['Model'] | undefined,
    formFields: [] as FieldConfig[],
    currentMemberName: '',
    isFormHasInputControls: false,
    isUnavailable: false,
    actionBtnTxtKey: 'events.attendance',
  };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  private readonly forms = inject(FormsService);
  private readonly fields = inject(FormFieldsService);
  private readonly dialogs = inject(DialogService);
  private readonly modals = inject(PnModalService);
  private readonly userId = inject(Globals).currentUserSettingsVm?.CurrentMembeId;
  private readonly openedAt = Date.now();
  private elapsedTimeInSec = 0;
  private page!: FormAddress;
  private strategy!: CheckInFormStrategy;

  constructor() {
    const hub = inject(ModalCommunication);
    // By now, the event may ask for another form, or for none: whoever is tapped next at the door must not get this one.
    inject(DestroyRef).onDestroy(() => hub.announceFormChanged());
  }

  setUrl(url: string): void {
    this.page = readFormAddress(url);
    this.strategy = strategyFor(this.page);
  }

  closeDialog(): void {
    // The dialog puts its own close here.
  }

  ngOnInit(): void {
    const { strategy } = this;
    if (!strategy.hasPeople) return queueMicrotask(() => this.closeDialog());
    this.model.actionBtnTxtKey = strategy.getNextPerson() ? 'common.next' : strategy.finishKey;
    this.requests.loadRecord(this.readForm(), (answer) => this.show(answer));
  }

  protected saveResponse(form: NgForm): void {
    if (form.invalid) return;
    const { page, strategy } = this;
    const entry = this.getFormUserEntry();
    const next = strategy.getNextPerson();
    if (next) {
      strategy.updateUserEntryInStore(entry);
      typedTextIsSaved();
      this.modals.openModal(checkInFormUrl({ ...page, submissionId: null, name: '', ...next }));
      return;
    }
    const request = strategy.checkIn(entry);
    if (request) {
      const renewed = tap((answer: JsonActionResult) => !isAccepted(answer) && this.renewForm());
      this.requests.save(request.pipe(renewed), () => this.clearStoreAndCloseDialog());
    } else {
      typedTextIsSaved();
      this.closeDialog();
    }
  }

  protected clearFields(): void {
    this.dialogs.openDefaultConfirmMsg({ msgKey: 'forms.clearFieldsMsg', actionKey: 'common.clear' }, (isConfirmed) => {
      if (!isConfirmed) return;
      this.model.formFields = this.model.formFields.map((field) => ({ ...field }));
      this.fields.clearFields(this.model.formFields);
    });
  }

  /** The answers of earlier pages go, too. */
  protected leave(isAsked: boolean): void {
    if (isAsked || !this.strategy.hasAnswers) this.clearStoreAndCloseDialog();
    else askBeforeLoss().subscribe((leaves) => leaves && this.clearStoreAndCloseDialog());
  }

  private clearStoreAndCloseDialog(): void {
    this.strategy.onClosingDialog();
    this.closeDialog();
  }

  /** It may ask for more than when it was opened. */
  private renewForm(): void {
    this.requests.ask(this.readForm(), (answer) => this.show(answer));
  }

  /** A guest has no name there. Whoever can't answer the form for themselves gets the guest's questions by naming themselves. */
  private readForm(): Observable<FormRenderVm | null> {
    const { formId, memberId } = this.page;
    if (memberId > 0) return this.forms.getFormData(formId, memberId);
    const ownRefusals = [FormStatus.UserExceedMaxSubmission, FormStatus.NotEligibleToAccessForm];
    const isRefused = (answer: FormRenderVm | null) => !!answer && ownRefusals.includes(answer.FormStatus);
    return this.forms
      .getFormData(formId)
      .pipe(switchMap((answer) => (isRefused(answer) ? this.forms.getFormData(formId, this.userId) : of(answer))));
  }

  /** What was typed already stays. */
  private show(answer: FormRenderVm | null): void {
    const { model, page, strategy } = this;
    const isGuest = page.memberId <= 0;
    model.currentMemberName = (!isGuest && answer?.CurrentMemberName) || strategy.guestName;
    model.isUnavailable = answer?.FormStatus !== FormStatus.Enabled;
    if (!answer || model.isUnavailable) return;
    const before = model.formModel?.FormFields ?? [];
    const { FormFields, CurrentMemberData } = (model.formModel = answer.Model);
    const fields = FormFields ?? [];
    // For a guest the service knows only the user who asks, whose answers are not the guest's.
    const start = strategy.getCurrentMemberEntry(fields) ?? (isGuest ? null : CurrentMemberData);
    const newest = this.fields.getFormFields(fields, start as FormUserEntryDto | null, { withFiles: true });
    model.formFields = this.fields.withTyped(newest, fields, model.formFields, before);
    model.isFormHasInputControls = this.fields.isFormHasInputControls(model.formFields);
    this.elapsedTimeInSec ||= start?.ElapsedTimeInSec ?? 0;
    if (!this.elapsedTimeInSec) this.requests.ask(this.forms.saveUserVisit(page.formId), () => undefined);
  }

  /** The time is taken once, so that answers which are sent again are the same request. */
  private getFormUserEntry(): FormUserEntryDto {
    this.elapsedTimeInSec ||= Math.max(1, Math.floor((Date.now() - this.openedAt) / 1000));
    const entry = this.fields.getFormUserEntry(this.model.formFields, this.model.formModel!.Id, 0);
    return { ...entry, ElapsedTimeInSec: this.elapsedTimeInSec };
  }
}

function strategyFor(page: FormAddress): CheckInFormStrategy {
  if (page.isBookingForm) return new BookingFormStrategy(page);
  if (page.isNonParticipantsAttendance) return new NonParticipantsAttendanceStrategy(page);
  if (page.isMultiplePeopleCheckIn && !page.isParticipantsAttendance) return new SelfCheckInStrategy(page);
  return new ParticipantsAttendanceStrategy(page);
}
