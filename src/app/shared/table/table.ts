import { TableComponent } from './table.component';
import { TableColumnComponent } from './table-column.component';
import { TemplateCellDirective } from './template-cell.directive';
import { TemplateFooterDirective } from './template-footer.directive';
import { TemplateHeaderDirective } from './template-header.directive';

/** What a screen's `imports` needs to show a table. */
export const TABLE = [
  TableComponent,
  TableColumnComponent,
  TemplateCellDirective,
  TemplateHeaderDirective,
  TemplateFooterDirective,
] as const;

// The compiler looks for what the list holds in the file that the screen imports.
export { TableColumnComponent, TableComponent, TemplateCellDirective, TemplateFooterDirective, TemplateHeaderDirective };
