import { ChangeDetectionStrategy, Component, ContentChild, Input } from '@angular/core';
import { TemplateCellDirective } from './template-cell.directive';
import { TemplateFooterDirective } from './template-footer.directive';
import { TemplateHeaderDirective } from './template-header.directive';

/** Declares one column of the table around it; the table reads it and does the drawing. */
@Component({ selector: 'pn-table-column', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class TableColumnComponent {
  /** The column's name: its sort key and its key in a saved layout. */
  @Input({ required: true }) field!: string;
  /** Without one the column belongs to both views. */
  @Input() viewMode?: 'desktop' | 'mobile' | '' | null;
  @Input() allowSorting = false;
  /** The greatest width in pixels. */
  @Input() width?: number;
  /** The column stays in place while the table scrolls sideways. */
  @Input() sticky = false;
  /** The translation key of the column's entry in the column menu; without one it isn't listed there. */
  @Input() menuHeaderKey?: string;
  @Input() isCustomizable = false;
  @Input() isCustomizableHiddenByDefault = false;
  @Input() hidden = false;

  @ContentChild(TemplateCellDirective) cell?: TemplateCellDirective;
  @ContentChild(TemplateHeaderDirective) header?: TemplateHeaderDirective;
  @ContentChild(TemplateFooterDirective) footer?: TemplateFooterDirective;
}
