import { CdkTrapFocus } from '@angular/cdk/a11y';
import { ConnectedPosition, OverlayModule } from '@angular/cdk/overlay';
import { ChangeDetectionStrategy, ChangeDetectorRef, Component, ElementRef, forwardRef, inject } from '@angular/core';
import { FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { IconComponent } from '../icon/icon.component';

/** Writes the text that stands in for a picture where it can't be seen. */
@Component({
  selector: 'pn-alt-image',
  imports: [CdkTrapFocus, FormsModule, IconComponent, MatFormFieldModule, MatInput, OverlayModule, TranslatePipe],
  templateUrl: './alt-image.component.html',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => AltImageComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AltImageComponent extends BaseValueAccessor<string> {
  /** What is being written, until "OK". */
  altText = '';
  protected isOpen = false;
  protected isDisabled = false;
  /** Below the button, towards the start of the line. */
  protected readonly positions: ConnectedPosition[] = [{ originX: 'end', originY: 'bottom', overlayX: 'end', overlayY: 'top' }];
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.changeDetector?.markForCheck();
  }

  begin(): void {
    this.altText = this.value ?? '';
    this.isOpen = true;
  }

  ok(): void {
    this.value = this.altText;
    this.announce('input');
    this.isOpen = false;
    setTimeout(() => this.announce('change'));
  }

  cancel(): void {
    this.isOpen = false;
  }

  /** For pages that watch their fields through the events that the browser's own fields send. */
  private announce(event: 'input' | 'change'): void {
    this.element.dispatchEvent(new Event(event, { bubbles: true }));
  }
}
