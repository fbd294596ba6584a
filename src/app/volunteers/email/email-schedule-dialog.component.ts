/*
 * Loads the occurrences, roles and starting text for a mail about an event's dates, lets the user
 * choose among them and sends the mail. The constructor builds the form first and then asks for
 * the initial record, whose answer begin spreads over two places: model holds what is there to
 * choose from, mail holds what is chosen and written. Further occurrences come in batches through
 * showMore, and both paths add them with addInstances, so ids and weekdays are worked out in one
 * place.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject, Injector, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { PnDatePipe } from '@app/shared/pipes';
import { VolunteerEmailService } from '../records/volunteer-email.service';
import type {
  EmailDto,
  EmailScheduleVolunteersDto,
  EmailScheduleVolunteersInitDto,
  EventInstanceDto,
  EventInstancesDto,
  TemplateField,
} from '../records/volunteer-records';
import { EmailDialogFrameComponent } from './email-dialog-frame.component';
import { EmailFormComponent } from './email-form.component';

export interface EmailScheduleDialogData {
  eventId: number;
  scheduleId: number;
  hasMoreInstances: boolean;
}

/** Sends the volunteers of chosen roles their dates at one occurrence or at several. */
@Component({
  imports: [
    EmailDialogFrameComponent,
    EmailFormComponent,
    FieldErrorComponent,
    MatRadioModule,
    MatSlideToggle,
    PnDatePipe,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  templateUrl: './email-schedule-dialog.component.html',
  styleUrl: './email-dialog.scss',
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailScheduleDialogComponent extends OperationDialog<EmailScheduleDialogData> {
  readonly model = {
    /** Those that aren't stored have ids below 0 here, so that they can be switched too. */
    instances: [] as (EventInstanceDto & { weekday: string })[],
    hasNext: false,
    roles: [] as EmailScheduleVolunteersInitDto['EventVolunteerRoles'],
    templateFields: [] as TemplateField[],
    emailDto: null as EmailDto | null,
  };
  protected readonly mail = inject<FormModel<EmailScheduleVolunteersDto>>(FormModel);
  private readonly service = inject(VolunteerEmailService);
  private readonly injector = inject(Injector);
  private readonly occurrenceList = viewChild<ElementRef<HTMLElement>>('occurrences');
  /**
   * Value is compared with Date.getDay, which counts from 0 for Sunday to 6 for Saturday.
   */
  private readonly weekdays = inject(TranslateService).getDaysOfWeekList();

  constructor() {
    super();
    const { mail, data } = this;
    mail.createForm({
      onlyCurrentSchedule: true,
      EventId: data.eventId,
      ScheduleIds: [],
      EventRoleIds: [],
      Subject: '',
      Body: '',
      Attachments: [],
    });
    // The occurrence the dialog was opened for is chosen from the start, so a switch to several
    // begins with it.
    mail.patchValue({ ScheduleIds: [data.scheduleId] });
    for (const name of ['Subject', 'Body', 'EventRoleIds']) mail.updateValidators(name, Validators.requiredValidators);
    // valueChanges tells of changes only, not of the starting value. That fits, because the form
    // starts with onlyCurrentSchedule on and ScheduleIds not required.
    this.requests.listen(mail.controls('onlyCurrentSchedule').valueChanges, (isOnlyCurrent) =>
      mail.updateValidators('ScheduleIds', isOnlyCurrent ? null : Validators.requiredValidators),
    );
    // Without a record there is nothing to choose from, so the dialog closes.
    this.requests.loadRecord(this.service.initEmailScheduleVolunteers(data.scheduleId), (start) =>
      start ? this.begin(start) : this.closeDialog(),
    );
  }

  protected toggle(field: 'ScheduleIds' | 'EventRoleIds', id: number, isOn: boolean): void {
    // The id is taken out first in both cases, so switching it on twice can't store it twice: with
    // 7 and 9 chosen, 9 switched on gives 7 and 9 again, and switched off gives 7.
    const others = this.mail.value[field].filter((one) => one !== id);
    this.mail.patchValue({ [field]: isOn ? [...others, id] : others });
  }

  protected showMore(): void {
    // Counts on at least one occurrence in the list.
    const last = this.model.instances.at(-1)!;
    // The ids below 0 mean something only in this dialog, so -2 is sent as 0, and the date goes
    // along with it.
    const after = { EventId: this.data.eventId, ScheduleId: Math.max(last.ScheduleId, 0), ScheduleDate: last.Date };
    this.requests.ask(this.service.getEventInstances(after), (more) => {
      // A second press before the first answer asks for the same occurrences.
      if (!more || last !== this.model.instances.at(-1)) return;
      // Once rows are appended, the last element is another object, and a late second answer fails
      // the check above.
      this.addInstances(more);
      // The new ones lie below what the list shows, so the press would seem to do nothing.
      const list = this.occurrenceList()!.nativeElement;
      // Measured before the new rows are drawn, so this is still the old height. With 900 of
      // content in a window of 300 the target is 800: the last 100 of the old rows stay in sight
      // above the new ones.
      const top = list.scrollHeight - list.clientHeight / 3;
      // The answer arrives outside an injection context, so afterNextRender has to be given the
      // injector.
      afterNextRender(() => list.scrollTo({ top }), { injector: this.injector });
    });
  }

  protected send(): void {
    if (!this.mail.isValid) return;
    const { value } = this.mail;
    const ScheduleIds = value.onlyCurrentSchedule ? [this.data.scheduleId] : value.ScheduleIds.filter((id) => id > 0);
    // A lost answer doesn't prove that no mail left, hence a text of its own for that case.
    this.perform(this.service.emailScheduleVolunteers({ ...value, ScheduleIds, Attachments: [] }), undefined, {
      unanswered: 'communication.mayHaveGoneOut',
    });
  }

  private begin({
    EmailVolunteerEventInstances,
    EventVolunteerRoles,
    Fields,
    Subject,
    Body,
  }: EmailScheduleVolunteersInitDto): void {
    this.addInstances(EmailVolunteerEventInstances);
    // Null lists are taken over as they are; only the form below needs an array.
    Object.assign(this.model, { roles: EventVolunteerRoles, templateFields: Fields, emailDto: { subject: Subject, body: Body } });
    // All roles start out chosen. Subject and Body have to be set here as well, because the mail
    // form takes its starting text without reporting it through valueChange.
    this.mail.patchValue({ EventRoleIds: (EventVolunteerRoles ?? []).map(({ Id }) => Id), Subject, Body });
  }

  private addInstances({ Instances, HasNext }: EventInstancesDto): void {
    const { instances } = this.model;
    // Numbering goes on from the earlier batches: with -1 and -2 in the list the count is 2, and
    // the next occurrence without a stored id gets -3. The ids must differ because toggle tells
    // occurrences apart by id alone.
    let unstored = instances.filter(({ ScheduleId }) => ScheduleId < 0).length;
    for (const instance of Instances ?? []) {
      const weekday = this.weekdays.find(({ Value }) => Value === new Date(instance.Date).getDay())!.Key;
      instances.push({ ...instance, weekday, ScheduleId: instance.ScheduleId > 0 ? instance.ScheduleId : -++unstored });
    }
    // The latest batch alone decides whether there is more to ask for.
    this.model.hasNext = HasNext;
  }
}
