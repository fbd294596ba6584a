import { ChangeDetectionStrategy, ChangeDetectorRef, Component, ElementRef, forwardRef, inject } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';

/** One colour, picked in the browser's own colour window or typed as "#" and six digits. */
@Component({
  selector: 'pn-color-picker',
  imports: [MatFormFieldModule, MatInput, TranslatePipe],
  templateUrl: './color-picker.component.html',
  styleUrl: './color-picker.component.scss',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ColorPickerComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ColorPickerComponent extends BaseValueAccessor<string | null> {
  disabled = false;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  /** Without a value the church's colour shows; the form doesn't get it. */
  get shownColor(): string {
    return this.value || getComputedStyle(document.documentElement).getPropertyValue('--primary-hex').trim();
  }

  setDisabledState(isDisabled: boolean): void {
    this.disabled = isDisabled;
    this.changeDetector?.markForCheck();
  }

  /** Pages follow the "change" event to show the colour at once. */
  pick(event: Event): void {
    event.stopPropagation();
    this.value = (event.target as HTMLInputElement).value;
    this.element.dispatchEvent(new Event('change', { bubbles: true }));
  }
}
