import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, ControlContainer, FormGroupDirective } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';

/** One message under a field: its content shows while the field has the error and the form's rule lets errors show. */
@Component({
  selector: 'pn-error',
  template: `@if (isShown) {
    <div class="error-msg" role="alert" [class]="cssClass"><ng-content /></div>
  }`,
  styleUrl: './field-error.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FieldErrorComponent implements OnInit {
  /** The field's name in its form. */
  @Input() name = '';
  /** Only for a message that stands outside its form. */
  @Input() form?: FormGroupDirective;
  @Input() errorCode = 'required';
  @Input() cssClass = '';

  private readonly matcher = inject(ErrorStateMatcher);
  private readonly container = inject(ControlContainer, { optional: true });
  private readonly destroyed = inject(DestroyRef);
  private control!: AbstractControl;

  get isShown(): boolean {
    return this.control.hasError(this.errorCode) && this.matcher.isErrorState(this.control, this.formDirective);
  }

  ngOnInit(): void {
    if (!this.name) throw new Error('name is required');
    const control = (this.form ?? this.container)?.control?.get([this.name]);
    if (!control) throw new Error(`control with name:{${this.name}} not exists the current form`);
    this.control = control;
    // What a person has filled in tells at once what is wrong with it.
    control.valueChanges
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe((value) => isFilled(value) && control.markAsTouched());
  }

  private get formDirective(): FormGroupDirective | null {
    return this.form ?? (this.container?.formDirective as FormGroupDirective | undefined) ?? null;
  }
}

function isFilled(value: unknown): boolean {
  return Array.isArray(value) ? value.length > 0 : !!value;
}
