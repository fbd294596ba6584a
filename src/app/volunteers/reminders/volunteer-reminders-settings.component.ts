import { ChangeDetectionStrategy, Component, input, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { ReminderSettingDto, TemplateField } from '../records/volunteer-records';
import { VolunteerReminderFormComponent } from './volunteer-reminder-form.component';

/** The reminder of one role at one occurrence; the content says which. */
@Component({
  selector: 'pn-volunteer-reminders-settings',
  imports: [FormsModule, MatCheckbox, MatSlideToggle, TranslatePipe, VolunteerReminderFormComponent],
  template: `
    @let settings = reminderSettingDto();
    <div class="d-flex flex-wrap align-items-center justify-content-between gap-3 mb-4">
      <div>
        <h3 class="mb-0">{{ 'volunteers.reminderSettings' | translate }}</h3>
        <div class="which"><ng-content /></div>
      </div>
      <mat-slide-toggle [(ngModel)]="settings.ApplyOnAllRoles">{{
        'volunteers.applyReminderRoles' | translate
      }}</mat-slide-toggle>
    </div>
    <pn-volunteer-reminder-form [reminderTemplateDto]="settings.Templates?.at(0)" [templateFields]="templateFields()" />
    <mat-checkbox [(ngModel)]="settings.OnlyNotRSVPed">{{ 'volunteers.onlyNotRSVPed' | translate }}</mat-checkbox>
  `,
  styles: '.which { color: var(--text-soft); }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerRemindersSettingsComponent {
  readonly reminderSettingDto = input.required<ReminderSettingDto>();
  readonly templateFields = input<TemplateField[] | null>(null);
  private readonly form = viewChild.required(VolunteerReminderFormComponent);

  /** The record to save; nothing while the form is in the way, which then shows why. */
  submit(): ReminderSettingDto | null {
    const form = this.form();
    form.submit();
    return form.isValid() ? { ...this.reminderSettingDto(), Templates: [form.getValue()] } : null;
  }
}
