import { ChangeDetectionStrategy, Component, effect, input, output, viewChild } from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Validators } from '../forms/validators';

/** The name of a new label, such as a category, or a new name for one. */
@Component({
  selector: 'pn-name-form',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `<form class="d-flex align-items-start gap-2" [formGroup]="form" (ngSubmit)="submit()">
    <mat-form-field class="flex-fill" subscriptSizing="dynamic">
      <input
        matInput
        formControlName="Name"
        autocomplete="off"
        [errorStateMatcher]="afterSubmit"
        dir="auto"
        [attr.maxlength]="maxLength()"
        [placeholder]="'common.nameOfThing' | translate"
        [attr.aria-label]="'common.nameOfThing' | translate"
      />
      <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
    </mat-form-field>
    <button type="submit" class="btn btn-primary" [disabled]="isSaving()">{{ 'common.save' | translate }}</button>
    @if (name()) {
      <button type="button" class="btn btn-link" (click)="cancelled.emit()">{{ 'common.cancel' | translate }}</button>
    }
  </form>`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NameFormComponent {
  /** The present name; without one a label is added. */
  readonly name = input<string>();
  readonly maxLength = input<number>();
  readonly isSaving = input(false);
  /** The name as it was typed, never blank. */
  readonly named = output<string>();
  readonly cancelled = output();

  protected readonly form = new FormGroup({ Name: new FormControl('', Validators.requiredValidators) });
  /** Passing through the empty field on the way to the list is no mistake. */
  protected readonly afterSubmit = {
    isErrorState: (_: unknown, form: { submitted: boolean } | null) => !!form?.submitted && this.form.invalid,
  };
  private readonly directive = viewChild.required(FormGroupDirective);

  constructor() {
    effect(() => this.form.setValue({ Name: this.name() ?? '' }));
  }

  clear(): void {
    this.directive().resetForm();
  }

  protected submit(): void {
    if (this.form.valid) this.named.emit(this.form.value.Name!);
  }
}
