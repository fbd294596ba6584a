import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { WrittenTextComponent } from '../written-text.component';

/** Shows a candidate's text, and edits it. After Save it stays open until the page gives it the stored text. */
@Component({
  selector: 'pn-candidate-manage-text',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe, WrittenTextComponent],
  providers: [FormModel],
  template: `<div class="pn-card" role="group" [attr.aria-label]="labelKey | translate">
    <strong class="d-block mb-2">{{ labelKey | translate }}</strong>
    @if (!savedText || openEditMode) {
      <form novalidate [formGroup]="fields.form" (ngSubmit)="submit()">
        <mat-form-field class="w-100" subscriptSizing="dynamic">
          <textarea
            matInput
            formControlName="text"
            rows="7"
            dir="auto"
            [attr.maxlength]="maxLength"
            [placeholder]="labelKey | translate"
            [attr.aria-label]="labelKey | translate"
          ></textarea>
          <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
        </mat-form-field>
        <button type="submit" class="btn btn-primary mt-3">{{ 'common.save' | translate }}</button>
      </form>
    } @else {
      <pn-written-text [html]="savedText" />
      <button type="button" class="btn btn-outline-primary mt-3" (click)="openEditMode = true">
        {{ 'common.Edit' | translate }}
      </button>
    }
  </div>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidateManageTextComponent {
  @Input({ required: true }) labelKey = '';
  @Input() maxLength?: number;
  @Output() readonly save = new EventEmitter<string>();

  protected readonly fields = inject<FormModel<{ text: string }>>(FormModel);
  protected savedText = '';
  protected openEditMode = false;

  constructor() {
    this.fields.createForm({ text: '' });
    this.fields.updateValidators('text', Validators.requiredValidators);
  }

  @Input() set text(text: string | null) {
    this.savedText = text ?? '';
    this.openEditMode = false;
    this.fields.form.reset({ text: this.savedText });
  }

  protected submit(): void {
    if (!this.fields.isValid) return;
    const { text } = this.fields.value;
    if (text === this.savedText) this.openEditMode = false;
    else this.save.emit(text);
  }
}
