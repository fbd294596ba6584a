import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { QueryStrings } from '@app/core/constants/addresses';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ListFilter, ListPage } from '@app/shared/list-page/list-page';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ReportService } from '../shared/report.service';
import { FIRST_PAGE } from '../shared/report-defaults';
import type { AreaCountItem } from './people-records';

/** How many people live in each area, by gender and age. */
@Component({
  imports: [REPORT_PAGE],
  template: `<pn-report-page
    titleKey="reports.geographicalDistributionReport"
    [list]="list"
    [columns]="columns"
    (export)="service.exportGeographicalDistributionAreasReport()"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GeographicalDistributionComponent implements OnInit {
  protected readonly service = inject(ReportService);
  protected readonly list = new ListPage<ListFilter, AreaCountItem>(inject(DestroyRef), { ...FIRST_PAGE }, (filter) =>
    this.service.getGeographicalDistribution(filter),
  );
  protected readonly columns: ReportColumn<AreaCountItem>[] = [
    { field: 'Name', headerKey: 'common.area', open: (row) => this.navigateToPeople(row), canOpen: (row) => row.Id > 0 },
    { field: 'MemberCount', headerKey: 'common.theMembers' },
    { field: 'MaleCount', headerKey: 'reportRate.malesCount' },
    { field: 'FemaleCount', headerKey: 'reportRate.femalesCount' },
    { field: 'UnknownCount', headerKey: 'geographicalDistribution.unknowns' },
    { field: 'ChildCount', headerKey: 'geographicalDistribution.childrens' },
    { field: 'YouthCount', headerKey: 'geographicalDistribution.youth' },
    { field: 'OlderCount', headerKey: 'geographicalDistribution.older' },
  ];
  private readonly hub = inject(ModalCommunication);
  private readonly navigation = inject(PnNavigation);

  ngOnInit(): void {
    this.list.load();
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
  }

  private navigateToPeople({ Id }: AreaCountItem): void {
    void this.navigation.navigateByUrl(`/Core/Member?${QueryStrings.areaId}=${Id}`);
  }
}
