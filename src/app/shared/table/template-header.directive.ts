import { Directive, inject, Input, TemplateRef } from '@angular/core';

/** Marks the template of the header cell. */
@Directive({ selector: '[pnTemplateHeader]' })
export class TemplateHeaderDirective {
  readonly template = inject(TemplateRef);
  /** The CSS classes of the cells made from the template. */
  @Input() class = '';
}
