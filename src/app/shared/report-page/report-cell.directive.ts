import { Directive, inject, input, TemplateRef } from '@angular/core';

/** Draws the cells of the column that it names, in the table and on the phone's cards; it receives the row. */
@Directive({ selector: 'ng-template[pnReportCell]' })
export class ReportCellDirective {
  readonly pnReportCell = input.required<string>();
  readonly template = inject(TemplateRef);
}
