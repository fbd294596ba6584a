/*
 * Edits the reminder switch, the message and the number of days in a dialog. The switch and the
 * message live in a reactive form while the days are a separate field, so a valid form alone is
 * not enough to save. The opener receives the new settings as the dialog's result.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { Validators } from '@app/shared/forms/validators';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import type { ConfessionNotificationSettingsDto } from '../records/confession-records';
import { WaitingService } from '../waiting.service';

const DEFAULT_DAYS = 3;

/** Whether, when and in what words people are reminded of their next confession. It closes with what was saved. */
@Component({
  imports: [
    DialogActionsComponent,
    MatFormFieldModule,
    MatInput,
    ModalTemplateComponent,
    NumericComponent,
    ReactiveFormsModule,
    SlideToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './confession-notification-settings.component.html',
  styles: `
    pn-numeric {
      width: 8rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfessionNotificationSettingsComponent extends OperationDialog<ConfessionNotificationSettingsDto | null> {
  /**
   * `??` replaces only null and undefined, so a stored false keeps the switch off; without data it
   * starts on.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    isEnabled: this.data?.IsConfessionNotificationEnabled ?? true,
    message: [this.data?.ConfessionNotificationTemplate ?? '', Validators.requiredValidators],
  });
  /**
   * The default applies only when the dialog is opened without data. Stored settings whose days
   * are null stay null.
   */
  protected days = this.data ? this.data.ConfessionNotificationDays : DEFAULT_DAYS;
  private readonly service = inject(WaitingService);

  /**
   * Days are demanded only while reminders are on, and 0 counts as missing just like null.
   * Switched on with 0 gives true, on with 3 gives false, off with null gives false.
   */
  protected get lacksDays(): boolean {
    return this.form.controls.isEnabled.value && !this.days;
  }

  protected save(): void {
    // Marking comes before the check so that errors also show on fields the user never visited.
    this.form.markAllAsTouched();
    if (this.form.invalid || this.lacksDays) return;
    const { isEnabled, message } = this.form.getRawValue();
    const settings: ConfessionNotificationSettingsDto = {
      IsConfessionNotificationEnabled: isEnabled,
      ConfessionNotificationDays: this.days,
      ConfessionNotificationTemplate: message.trim(),
    };
    // The object sent is also the one returned, so the opener gets the trimmed message.
    this.perform(this.service.updateConfessionNotificationSettings(settings), () => this.closeDialog(settings));
  }
}
