/*
 * Holds the filter that the message reports share: a range of days and a person. The controls
 * write straight into the filter object of the given list, and nothing is requested until the user
 * applies it, which loads the first page.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { CommunicationReportFilterDto } from '@app/communication';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import type { ListPage } from '@app/shared/list-page/list-page';
import { PersonBoxComponent } from '@app/shared/person-box/person-box.component';
import { ReportFilterComponent } from '@app/shared/report-page/report-page';
import { FIRST_PAGE } from '../shared/report-defaults';

/**
 * A function and not a constant, because the controls change the object in place. With a shared
 * one, a day chosen in one report would turn up in the next.
 */
export const allMessages = (): CommunicationReportFilterDto => ({
  ...FIRST_PAGE,
  StartDate: null,
  EndDate: null,
  MemberId: null,
});

/** Finds sent messages by their days and by a person who got them. */
@Component({
  selector: 'pn-message-filter',
  imports: [DateRangeComponent, PersonBoxComponent, ReportFilterComponent],
  template: `@let filter = list().filter;
    <pn-report-filter (apply)="list().loadFirstPage()">
      <pn-date-range [(from)]="filter.StartDate" [(to)]="filter.EndDate" />
      <pn-person-box [(memberId)]="filter.MemberId" />
    </pn-report-filter>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MessageFilterComponent<Row> {
  /**
   * The host passes the same list to its report page and to this filter, so an applied filter
   * changes the rows that the page shows.
   */
  readonly list = input.required<ListPage<CommunicationReportFilterDto, Row>>();
}
