import { Directive, inject, Input } from '@angular/core';
import { TranslateService } from '@app/core/translate/translate.service';

/** Gives an element a class by the direction of the text: the names given for the two directions, else "rtl" or "ltr". */
@Directive({ selector: '[pnDir]', exportAs: 'dir', host: { '[class]': 'directionClass' } })
export class DirDirective {
  @Input() rtl?: string;
  @Input() ltr?: string;
  private readonly translate = inject(TranslateService);

  get isRtl(): boolean {
    return this.translate.isRtl;
  }

  get isLtr(): boolean {
    return !this.isRtl;
  }

  protected get directionClass(): string {
    const isNamed = this.rtl !== undefined || this.ltr !== undefined;
    if (this.isRtl) return this.rtl ?? (isNamed ? '' : 'rtl');
    return this.ltr ?? (isNamed ? '' : 'ltr');
  }
}
