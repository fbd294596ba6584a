import { Directive, inject, Input, TemplateRef } from '@angular/core';

/** Marks the template of a body cell, drawn once per row with the row as `element`. */
@Directive({ selector: '[pnTemplateCell]' })
export class TemplateCellDirective {
  readonly template = inject(TemplateRef);
  /** The CSS classes of the cells made from the template. */
  @Input() class = '';
}
