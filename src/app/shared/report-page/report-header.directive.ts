import { Directive, inject, input, TemplateRef } from '@angular/core';

/** Draws the heading of the column that it names, where that is more than one text. */
@Directive({ selector: 'ng-template[pnReportHeader]' })
export class ReportHeaderDirective {
  readonly pnReportHeader = input.required<string>();
  readonly template = inject(TemplateRef);
}
