import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { of } from 'rxjs';
import { DateRangeComponent } from '../../date-range/date-range.component';
import { MobileFilterMenuComponent } from '../../filter-menu/mobile-filter-menu.component';
import { ListFilter, ListPage } from '../../list-page/list-page';
import { MobileActionsViewComponent } from '../../mobile-action/mobile-actions-view.component';
import { REPORT_PAGE, ReportColumn } from '../../report-page/report-page';

interface VisitFilter extends ListFilter {
  StartDate?: string | null;
  EndDate?: string | null;
}

const visits = ['Mariam Girgis', 'مينا عادل', 'Daniel Okafor', 'Sofia Lindqvist'].map((Name, index) => ({
  Id: index + 1,
  Name,
  Day: `2024-03-1${index}`,
  Minutes: 50 - 10 * index,
}));
type Visit = (typeof visits)[number];

@Component({
  imports: [DateRangeComponent, MobileActionsViewComponent, MobileFilterMenuComponent, REPORT_PAGE],
  template: `<mobile-actions-view class="d-lg-none" /><pn-modal />
    <pn-report-page [list]="list" [columns]="columns" (export)="exported = $event.StartDate ?? 'the beginning'">
      <pn-report-filter (apply)="list.loadFirstPage()">
        <pn-date-range [(from)]="list.filter.StartDate" [(to)]="list.filter.EndDate" />
      </pn-report-filter>
      <ng-template pnReportCell="Minutes" let-visit>{{ visit.Minutes }} min</ng-template>
    </pn-report-page>
    @if (exported) {
      <p>Exported from {{ exported }}</p>
    }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ReportGallery {
  exported = '';
  readonly columns: ReportColumn<Visit>[] = [
    { field: 'Name', headerKey: 'common.name', sortable: true, personId: (visit) => visit.Id },
    { field: 'Day', headerKey: 'common.Date', sortable: true, isDate: true },
    { field: 'Minutes', headerKey: 'common.Notes' },
  ];
  readonly list = new ListPage<VisitFilter, Visit>(inject(DestroyRef), { Page: 1, PageSize: 20 }, ({ StartDate, EndDate }) => {
    const Data = visits.filter(({ Day }) => Day >= (StartDate ?? Day) && Day <= (EndDate ?? Day));
    return of({ Data, Total: Data.length, ServerPaging: false });
  });

  constructor() {
    this.list.load();
  }
}
