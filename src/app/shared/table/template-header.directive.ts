import { Directive, inject, Input, TemplateRef } from '@angular/core';

/** Marks the template of the header cell. */
@Directive({ selector: '[pnTemplateHeader]' })
export class TemplateHeaderDirective {
  readonly template = inject(TemplateRef);
  /** The CSS classes of the cells made from the template. */
  @Input() class = '';
  private hasContent?: boolean;

  /** As over a column of buttons. */
  get isEmpty(): boolean {
    if (this.hasContent === undefined) {
      const view = this.template.createEmbeddedView({});
      this.hasContent = view.rootNodes.length > 0;
      view.destroy();
    }
    return !this.hasContent;
  }
}
