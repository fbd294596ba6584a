import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';

/** Who the church's mails seem to come from, and where answers go. */
@Component({
  selector: 'pn-email-settings',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `<p class="text-muted">{{ 'settingsPage.emailSettingsDesc' | translate }}</p>
    <div class="row g-3 align-items-start" [formGroup]="form">
      <mat-form-field class="col-md-6" subscriptSizing="dynamic">
        <mat-label>{{ 'settingsPage.senderName' | translate }}</mat-label>
        <input matInput dir="auto" maxlength="250" formControlName="EmailSenderName" />
      </mat-form-field>
      <mat-form-field class="col-md-6" subscriptSizing="dynamic">
        <mat-label>{{ 'settingsPage.replyToEmail' | translate }}</mat-label>
        <input
          #replyTo
          matInput
          dir="ltr"
          inputmode="email"
          maxlength="250"
          formControlName="EmailReplyTo"
          (change)="form.patchValue({ EmailReplyTo: replyTo.value.trim() })"
        />
        <mat-error>{{ 'global.InvalidEmailAddress' | translate }}</mat-error>
      </mat-form-field>
    </div>`,
  styles: '.text-muted { margin-top: 0; color: var(--text-soft); }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailSettingsComponent {
  @Input({ required: true }) form!: FormGroup;
}
