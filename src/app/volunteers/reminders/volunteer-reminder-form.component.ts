import { ChangeDetectionStrategy, Component, ElementRef, inject, input, OnInit, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { EmailFormComponent } from '../email/email-form.component';
import { type EmailDto, MOST_REMINDER_DAYS, type ReminderTemplateDto, type TemplateField } from '../records/volunteer-records';

const NEW_TEMPLATE: ReminderTemplateDto = {
  Id: 0,
  Subject: '',
  Body: '',
  ReminderDays: 3,
  SendEmail: true,
  SendPushNotification: true,
};

@Component({
  selector: 'pn-volunteer-reminder-form',
  imports: [
    EmailFormComponent,
    MatCheckbox,
    NumericComponent,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  template: `
    <form #form pnScrollToInvalidControl [formGroup]="template.form">
      <pn-email-form
        [fields]="templateFields()"
        [emailDto]="firstWords"
        (valueChange)="template.patchValue({ Subject: $event.subject, Body: $event.body })"
      />
      <div class="d-flex flex-wrap align-items-baseline gap-2 mt-3 mb-2">
        <b>{{ 'volunteers.sendReminder' | translate }}</b>
        <div class="d-flex align-items-baseline gap-2">
          <pn-numeric noPlaceholder controlName="ReminderDays" [pnModel]="firstDays" [min]="1" [max]="mostDays" />
          <label for="ReminderDays">{{ 'volunteers.sendReminderDays' | translate }}</label>
        </div>
      </div>
      <div class="d-flex flex-wrap column-gap-4">
        <mat-checkbox formControlName="SendEmail">{{ 'member.emailMember' | translate }}</mat-checkbox>
        <mat-checkbox formControlName="SendPushNotification">{{ 'volunteers.sendPushNotification' | translate }}</mat-checkbox>
      </div>
      @if (template.form.hasError('selectReminderType')) {
        <small class="invalid d-block text-red" role="alert">{{ 'validationsMsg.required' | translate }}</small>
      }
    </form>
  `,
  styles: 'pn-numeric { width: 6rem; }',
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerReminderFormComponent implements OnInit {
  /** None for a new reminder. */
  readonly reminderTemplateDto = input<ReminderTemplateDto>();
  readonly templateFields = input<TemplateField[] | null>(null);

  protected readonly template = inject<FormModel<ReminderTemplateDto>>(FormModel);
  protected readonly mostDays = MOST_REMINDER_DAYS;
  protected firstWords!: EmailDto;
  protected firstDays!: number;
  private readonly formElement = viewChild.required<ElementRef<HTMLFormElement>>('form');

  ngOnInit(): void {
    const first = this.reminderTemplateDto() ?? NEW_TEMPLATE;
    this.firstWords = { subject: first.Subject, body: first.Body };
    this.firstDays = first.ReminderDays;
    this.template.createForm(first);
    this.template.setFormValidators(({ value }) =>
      value.SendEmail || value.SendPushNotification ? null : { selectReminderType: true },
    );
    for (const name of ['Subject', 'Body', 'ReminderDays']) this.template.updateValidators(name, Validators.requiredValidators);
  }

  submit(): void {
    this.formElement().nativeElement.requestSubmit();
  }

  isValid(): boolean {
    return this.template.isValid;
  }

  getValue(): ReminderTemplateDto {
    return this.template.value;
  }
}
