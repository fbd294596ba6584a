import { DestroyRef, Directive, inject, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgControl } from '@angular/forms';

const ARABIC_ZERO = 0x0660;

/** Arabic-Indic digits typed into the field become Latin ones. */
@Directive({ selector: '[pnEnglishNumber]' })
export class EnglishNumberDirective implements OnInit {
  private readonly field = inject(NgControl);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.field.valueChanges?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((value: unknown) => {
      const latin =
        typeof value === 'string' ? value.replace(/[\u0660-\u0669]/g, (digit) => `${digit.charCodeAt(0) - ARABIC_ZERO}`) : value;
      if (latin !== value) this.field.control?.setValue(latin);
    });
  }
}
