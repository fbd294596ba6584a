/*
 * Edits the subject and body of a mail in a small form of its own and reports each change to the
 * host as an EmailDto. The component provides its own FormModel, so its two controls stay apart
 * from the controls of the form around it. That outer form lends only its submit event, which
 * makes the errors here visible. Starting text comes in through emailDto and typed text goes out
 * through valueChange, where a host can copy it into its own form.
 */
import { ChangeDetectionStrategy, Component, inject, Input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { PlaceholderPickerComponent } from '@app/communication/screens';
import { nextFieldName } from '@app/shared/custom-fields/field-control-base';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import type { EmailDto, TemplateField } from '../records/volunteer-records';

/** An emptied editor keeps a paragraph without words. */
const isBlank = (html: string | null): boolean => !html?.replace(/<(?!img\b)[^<>]*>|&nbsp;/gi, '').trim();

/** Subject and body of a mail, with fields to put into the body. It stands inside a form and follows that form's submit. */
@Component({
  selector: 'pn-email-form',
  imports: [
    EditorComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    MatInputModule,
    PlaceholderPickerComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <div class="row g-3" [formGroup]="words.form">
      <div class="col-md-7">
        <lbl [for]="id" [label]="'emailPage.subject' | translate" [required]="true" />
        <mat-form-field class="w-100" subscriptSizing="dynamic">
          <input matInput formControlName="subject" dir="auto" maxlength="250" autocomplete="off" [id]="id" />
          <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
        </mat-form-field>
      </div>
      <pn-placeholder-picker
        class="col-md-5"
        labelKey="letterTemplate.addToTheCertificate"
        [fields]="fields"
        (insert)="editor.inserthtml($event)"
      />
      <div class="col-12">
        <lbl [label]="'emailPage.body' | translate" [required]="true" />
        <pn-editor #editor formControlName="body" [aria-label]="'emailPage.body' | translate" />
        <pn-error name="body">{{ 'validationsMsg.required' | translate }}</pn-error>
      </div>
    </div>
  `,
  host: { class: 'd-block' },
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailFormComponent {
  /**
   * Null until the host has loaded them; the picker gets the value as it is.
   */
  @Input() fields: TemplateField[] | null = null;
  /** After every change; a body without words is empty. */
  readonly valueChange = output<EmailDto>();

  protected readonly words = inject<FormModel<EmailDto>>(FormModel);
  protected readonly id = nextFieldName();

  constructor() {
    const { words } = this;
    words.createForm({ subject: '', body: '' });
    words.updateValidators('subject', Validators.requiredValidators);
    // A paragraph that holds only a non-breaking space strips down to nothing and counts as
    // missing. An image tag is spared by the pattern, so a body with just a picture passes.
    words.updateValidators('body', ({ value }) => (isBlank(value) ? { required: true } : null));
    words.form.valueChanges.subscribe(() => {
      const { subject, body } = words.value;
      this.valueChange.emit({ subject, body: isBlank(body) ? '' : body });
    });
    // Found through the element's injector, so this is the form around the component, not the
    // group in its own template. Without such a form the component can't be created.
    inject(FormGroupDirective)
      .ngSubmit.pipe(takeUntilDestroyed())
      .subscribe(() => words.markAllControlsAsTouched());
  }

  /** What the form starts with; the host knows it already. */
  @Input() set emailDto(value: EmailDto | null) {
    // Angular's setValue wants exactly the keys subject and body and throws on a missing or extra
    // one. Null leaves the present text alone.
    if (value) this.words.form.setValue(value, { emitEvent: false });
  }
}
