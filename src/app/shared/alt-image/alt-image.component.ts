import { CdkTrapFocus } from '@angular/cdk/a11y';
import { ChangeDetectionStrategy, ChangeDetectorRef, Component, ElementRef, ViewChild, forwardRef, inject } from '@angular/core';
import { FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatMenuModule, MatMenuTrigger } from '@angular/material/menu';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** Writes the text that stands in for a picture where it can't be seen. */
@Component({
  selector: 'pn-alt-image',
  imports: [CdkTrapFocus, FormsModule, IconComponent, MatFormFieldModule, MatInput, MatMenuModule, TranslatePipe],
  templateUrl: './alt-image.component.html',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => AltImageComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AltImageComponent extends BaseValueAccessor<string> {
  /** What is being written, until "OK". */
  altText = '';
  protected isDisabled = false;
  @ViewChild(MatMenuTrigger, { static: true }) private readonly panel!: MatMenuTrigger;
  @ViewChild('draft', { static: true }) private readonly draft!: ElementRef<HTMLTextAreaElement>;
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
    // The kit leads the keyboard only to a menu's own items.
    setTimeout(() => this.draft.nativeElement.focus());
  }

  ok(): void {
    this.value = this.altText;
    this.announce('input');
    this.panel.closeMenu();
    setTimeout(() => this.announce('change'));
  }

  cancel(): void {
    this.panel.closeMenu();
  }

  /** For pages that watch their fields through the events that the browser's own fields send. */
  private announce(event: 'input' | 'change'): void {
    this.element.dispatchEvent(new Event(event, { bubbles: true }));
  }
}
