/*
 * Writes one mail to the volunteers of a single occurrence, either to all of them or to those
 * picked from a list. The recipients come from the data the dialog was opened with, so only the
 * template fields have to be loaded. Subject and body are typed in the nested mail form, which has
 * a FormModel of its own, and each change there is copied into mail. The submit of the outer form
 * reaches both: the nested form shows its errors, and send checks mail and makes the request.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { PnDatePipe } from '@app/shared/pipes';
import { VolunteerEmailService } from '../records/volunteer-email.service';
import type { EmailVolunteersDto, ScheduleVolunteerRolesInfo, TemplateField } from '../records/volunteer-records';
import { distinctVolunteers } from './distinct-volunteers';
import { EmailDialogFrameComponent } from './email-dialog-frame.component';
import { EmailFormComponent } from './email-form.component';

/** A free mail to all volunteers of an occurrence, or to some. */
@Component({
  imports: [
    EmailDialogFrameComponent,
    EmailFormComponent,
    FieldLabelComponent,
    MatRadioModule,
    MultiSelectComponent,
    PnDatePipe,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  template: `
    @let isToAll = mail.value.SendToAll;
    <pn-email-dialog-frame titleKey="volunteers.emailVolunteers" [form]="form" [disabled]="requests.isSaving">
      <form #form pnScrollToInvalidControl [formGroup]="mail.form" (ngSubmit)="send()">
        <p>
          {{ 'volunteers.selectedOccurrence' | translate }}{{ 'common.colon' | translate }}
          <b>{{ data.ScheduleDate | pnDate }}</b>
        </p>
        <fieldset class="mb-3">
          <legend>{{ 'messagePage.smsGrid.recipients' | translate }}</legend>
          <mat-radio-group
            class="mb-2"
            formControlName="SendToAll"
            [attr.aria-label]="'messagePage.smsGrid.recipients' | translate"
          >
            <mat-radio-button [value]="true">{{ 'usersSearchType.all' | translate }}</mat-radio-button>
            <mat-radio-button [value]="false">{{ 'volunteers.specificVolunteers' | translate }}</mat-radio-button>
          </mat-radio-group>
          <lbl for="VolunteerIds" [label]="'volunteers.selectVolunteers' | translate" [required]="!isToAll" />
          <pn-multiSelect
            controlName="VolunteerIds"
            valueField="Id"
            textField="MemberName"
            [dataSource]="volunteers"
            [pnModel]="everybody"
            [disabled]="isToAll"
          />
        </fieldset>
        <pn-email-form
          [fields]="templateFields"
          (valueChange)="mail.patchValue({ Subject: $event.subject, Body: $event.body })"
        />
        <p class="hint">{{ 'volunteers.linkIsAdded' | translate }}</p>
      </form>
    </pn-email-dialog-frame>
  `,
  styleUrl: './email-dialog.scss',
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailVolunteersDialogComponent extends OperationDialog<ScheduleVolunteerRolesInfo> {
  /**
   * The base constructor has run before these fields are set, so data is there to read. The next
   * field is worked out from this one and has to stay below it.
   */
  protected readonly volunteers = distinctVolunteers(this.data);
  protected readonly everybody = this.volunteers.map(({ Id }) => Id);
  protected readonly mail = inject<FormModel<EmailVolunteersDto>>(FormModel);
  /**
   * Null until the request in the constructor has answered; the mail can be written meanwhile.
   */
  protected templateFields: TemplateField[] | null = null;
  private readonly service = inject(VolunteerEmailService);

  constructor() {
    super();
    const { mail } = this;
    mail.createForm({
      SendToAll: true,
      VolunteerIds: [],
      Subject: '',
      Body: '',
      ScheduleId: this.data.ScheduleId,
      Attachments: [],
    });
    // Everybody is chosen at first, so a change to specific volunteers means taking some out
    // instead of starting from an empty list.
    mail.patchValue({ VolunteerIds: this.everybody });
    // These controls have no inputs of their own here. They are filled by valueChange of the mail
    // form, which reports a body without words as an empty string, so that such a body counts as
    // missing here too.
    for (const name of ['Subject', 'Body']) mail.updateValidators(name, Validators.requiredValidators);
    // The list is required only while SendToAll is off. The form starts with it on, and
    // valueChanges says nothing about a starting value, so no validator is set before the first
    // switch.
    this.requests.listen(mail.controls('SendToAll').valueChanges, (isToAll) =>
      mail.updateValidators('VolunteerIds', isToAll ? null : Validators.requiredValidators),
    );
    this.requests.load(this.service.getEmailVolunteerTemplateFields(), (fields) => (this.templateFields = fields));
  }

  protected send(): void {
    // Returning is enough, since the nested form marks its own fields on the same submit.
    if (!this.mail.isValid) return;
    const { value } = this.mail;
    // The form may still hold ids while SendToAll is on, for it starts with everybody in it. The
    // flag decides: with 4 and 8 in the form an empty list goes out, and with the flag off both
    // ids do.
    this.perform(
      this.service.emailVolunteers({ ...value, VolunteerIds: value.SendToAll ? [] : value.VolunteerIds, Attachments: [] }),
      undefined,
      { unanswered: 'communication.mayHaveGoneOut' },
    );
  }
}
