import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { FormControl, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { Globals } from '@app/core/state/globals';
import type { NameFieldValue } from '../field-config';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from './typed-field';

interface NamePart {
  name: keyof NameFieldValue;
  text: string;
  control: FormControl<string | null>;
}

/** Outside Egypt a name has the first two. */
const EGYPTIAN_PARTS: readonly [NamePart['name'], string][] = [
  ['firstName', 'manageMemberFields.fields.FirstName'],
  ['lastName', 'manageMemberFields.fields.SecondName'],
  ['thirdName', 'manageMemberFields.fields.ThirdName'],
  ['fourthName', 'manageMemberFields.fields.FourthName'],
];
const OTHER_PARTS: typeof EGYPTIAN_PARTS = [EGYPTIAN_PARTS[0], ['lastName', 'member.lastName']];

/** A person's name in the parts that the church uses. Each part follows the rules of the whole field. */
@Component({
  selector: 'pn-name',
  imports: [...typedFieldImports, ReactiveFormsModule],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <fieldset class="row" [disabled]="disabled" [attr.aria-labelledby]="identifier + '-label'">
      @for (part of parts; track part) {
        <mat-form-field class="col-6" subscriptSizing="dynamic">
          <input
            matInput
            dir="auto"
            maxlength="100"
            [formControl]="part.control"
            [errorStateMatcher]="partState"
            [placeholder]="part.text | translate"
            [attr.aria-label]="part.text | translate"
          />
          <mat-error>{{ controlErr(part.control) | translate }}</mat-error>
        </mat-form-field>
      }
    </fieldset>`,
  styles: `
    fieldset {
      padding: 0;
      border: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NameFieldComponent extends FieldControlBase<NameFieldValue | null | undefined> implements OnInit {
  readonly parts: readonly NamePart[];
  readonly partState: ErrorStateMatcher = {
    isErrorState: (control) => this.matcher.isErrorState(control, this.form as FormGroupDirective),
  };
  /** The whole name, with the parts that this church doesn't show. */
  private held: NameFieldValue = {};

  constructor() {
    super();
    const { currentUserSettingsVm, ApplicationSettings } = inject(Globals);
    const parts = (currentUserSettingsVm ?? ApplicationSettings)?.IsInsideEgypt ? EGYPTIAN_PARTS : OTHER_PARTS;
    this.parts = parts.map(([name, text]) => ({ name, text, control: new FormControl<string | null>(null) }));
    // While a word is being composed, as "é" on a Mac or a Chinese name, "input" comes too early, and writing into the box ends it.
    for (const { control } of this.parts) control.valueChanges.subscribe(() => this.bind());
  }

  ngOnInit(): void {
    for (const { control } of this.parts) {
      control.setValidators(this.validator);
      control.updateValueAndValidity({ emitEvent: false });
    }
  }

  override setValue(value: NameFieldValue | null | undefined): void {
    if (!value) return;
    this.held = { ...value };
    for (const { name, control } of this.parts) control.setValue(value[name] ?? null, { emitEvent: false });
  }

  private bind(): void {
    for (const { name, control } of this.parts) this.held[name] = control.value ?? undefined;
    this.value = this.parts.every(({ control }) => control.valid) ? { ...this.held } : null;
  }
}
