import { ReportCellDirective } from './report-cell.directive';
import { ReportFilterComponent } from './report-filter.component';
import { ReportPageComponent } from './report-page.component';

/** What a screen's `imports` needs to be a report. */
export const REPORT_PAGE = [ReportPageComponent, ReportFilterComponent, ReportCellDirective] as const;

export type { ReportColumn } from './report-column';
// The compiler looks for what the list holds in the file that the screen imports.
export { ReportCellDirective, ReportFilterComponent, ReportPageComponent };
