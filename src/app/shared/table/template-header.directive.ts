import { Directive, Input, TemplateRef, inject } from '@angular/core';

/** Marks the template of the header cell. */
@Directive({ selector: '[pnTemplateHeader]' })
export class TemplateHeaderDirective {
  readonly template = inject(TemplateRef);
  /** The CSS classes of the cells made from the template. */
  @Input() class = '';
}
