/*
 * Swaps an element for a paragraph of dashes when its value is falsy and can't be edited at the
 * moment. Inputs, the surrounding form and the surrounding member field each decide part of this,
 * and a change in the value or a signal from either of the two leads to the same redraw. Drawing
 * starts only after the view exists.
 */
import { AfterViewInit, DestroyRef, Directive, ElementRef, inject, Input, OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatFormField } from '@angular/material/form-field';
import { merge } from 'rxjs';
import { MemberFieldDirective } from './member-field.directive';
import { ParentEmptyValueDirective } from './parent-empty-value.directive';

const DASHES = 'ـ'.repeat(8);

/** A line of dashes in place of a value that isn't there. */
@Directive({ selector: '[emptyValue]' })
export class EmptyValueDirective implements AfterViewInit, OnDestroy {
  /** The value cannot be edited here at all. */
  @Input() isViewOnly?: boolean;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly form = inject(ParentEmptyValueDirective, { optional: true });
  private readonly field = inject(MemberFieldDirective, { optional: true });
  private readonly isFormField = !!inject(MatFormField, { self: true, optional: true });
  private readonly destroyed = inject(DestroyRef);
  private readonly dashes = newDashes(this.isFormField);
  private value: unknown;
  private isDrawn = false;

  /** The value that the element shows; 0 and false count as empty. */
  @Input('emptyValue') set fieldValue(value: unknown) {
    this.value = value;
    // Inputs arrive before the view is ready, so the first drawing is left to ngAfterViewInit.
    if (this.isDrawn) this.draw();
  }

  ngAfterViewInit(): void {
    this.isDrawn = true;
    this.draw();
    // Either directive may be absent; flatMap then leaves out its stream.
    merge(...[this.form, this.field].flatMap((around) => around?.stateChanges ?? []))
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => this.draw());
  }

  ngOnDestroy(): void {
    this.dashes.remove();
  }

  private draw(): void {
    const shown = this.isFormField ? this.element.querySelector<HTMLElement>('input, textarea, mat-select') : this.element;
    if (!shown) return;
    // Without a form around it the value counts as read. In a form being edited, a view-only field
    // still gets dashes.
    const isForReading = this.isViewOnly || this.field?.isViewOnly || !this.form || this.form.isView;
    const isEmpty = !this.value && !!isForReading;
    shown.style.display = isEmpty ? 'none' : '';
    // The same paragraph is inserted each time, so repeated drawing moves it and never adds a
    // second one.
    if (isEmpty) shown.after(this.dashes);
    else this.dashes.remove();
  }
}

function newDashes(isInFormField: boolean): HTMLElement {
  const dashes = document.createElement('p');
  dashes.className = isInFormField ? 'empty-value in-mat-form' : 'empty-value';
  dashes.textContent = DASHES;
  return dashes;
}
