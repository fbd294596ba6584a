import { Directive, inject, Input, TemplateRef } from '@angular/core';

/** Marks the template of the footer cell. */
@Directive({ selector: '[pnTemplateFooter]' })
export class TemplateFooterDirective {
  readonly template = inject(TemplateRef);
  /** The CSS classes of the cells made from the template. */
  @Input() class = '';
}
