export type { FollowUpReportChoices, FollowUpReportFilter } from './shared/report.records';
export { ReportService } from './shared/report.service';
