import { ReportCellDirective } from './report-cell.directive';
import { ReportFilterComponent } from './report-filter.component';
import { ReportHeaderDirective } from './report-header.directive';
import { ReportPageComponent } from './report-page.component';

/** What a screen's `imports` needs to be a report. */
export const REPORT_PAGE = [ReportPageComponent, ReportFilterComponent, ReportCellDirective, ReportHeaderDirective] as const;

export { columnsNamed, type ReportColumn, type RowMenuEntry } from './report-column';
// The compiler looks for what the list holds in the file that the screen imports.
export { ReportCellDirective, ReportFilterComponent, ReportHeaderDirective, ReportPageComponent };
