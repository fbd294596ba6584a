/*
 * Sets up a table of ministries with their numbers of members and families, and leaves paging,
 * sorting and drawing to the shared report page. Rows come through a `ListPage`, which asks the
 * service with the current filter; the export goes straight from the page's event to the service
 * with nothing but the sort.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { SortDirection } from '@app/core/enums/enums';
import { ListFilter, ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { columnsNamed, REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ReportService } from '../shared/report.service';
import { FIRST_PAGE } from '../shared/report-defaults';
import type { PeopleCountItem } from './people-records';

/** How many people and families each ministry has. */
@Component({
  imports: [MemberInfoComponent, REPORT_PAGE],
  template: `<pn-report-page
    titleKey="reports.peopleCountReport"
    idPropName="MinistryId"
    [list]="list"
    [columns]="columns"
    [cardColumns]="cardColumns"
    [defaultSort]="defaultSort"
    (export)="service.exportMembersCount($event.Sort ?? null)"
  >
    <ng-template pnReportCell="Ministry" let-row>
      <pn-member-info [name]="row.Ministry" [photo]="row.PhotoPath" [isChurchPhoto]="true" />
    </ng-template>
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NewPeopleRateComponent implements OnInit {
  protected readonly service = inject(ReportService);
  /**
   * `FIRST_PAGE` is shared by the reports, so it is spread into a new object here. The filter
   * starts without a sort.
   */
  protected readonly list = new ListPage<ListFilter, PeopleCountItem>(
    inject(DestroyRef),
    { ...FIRST_PAGE, Sort: null },
    (filter) => this.service.listMembersCount(filter),
  );
  /**
   * `Member` names a field of the row, so it has to match a `field` of the columns below.
   */
  protected readonly defaultSort = { Member: 'Ministry', SortDirection: SortDirection.Ascending };
  protected readonly columns: ReportColumn<PeopleCountItem>[] = [
    { field: 'Ministry', headerKey: 'common.serviceName', sortable: true },
    { field: 'Members', headerKey: 'common.theMembers', sortable: true },
    { field: 'Families', headerKey: 'newPeopleRatePage.families', sortable: true },
    { field: 'MembersThisMonth', headerKey: 'newPeopleRatePage.membersThisMonth', sortable: true },
  ];
  /**
   * Must stay below `columns`, since fields are set in the order in which they are written. The
   * cards put this month's members before the families, unlike the table.
   */
  protected readonly cardColumns = columnsNamed(this.columns, 'Ministry', 'Members', 'MembersThisMonth', 'Families');

  ngOnInit(): void {
    this.list.load();
  }
}
