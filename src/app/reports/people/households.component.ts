import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Constants } from '@app/core/constants/constants';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { MapService } from '@app/core/services/map.service';
import { AddressStateLabelComponent, MapPeopleDialogService, ZipCodeLabelComponent } from '@app/people/screens';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ReportService } from '../shared/report.service';
import { FIRST_PAGE } from '../shared/report-defaults';
import { ALL_FAMILIES, FamilyFilterComponent } from './family-filter.component';
import type { FamilyFilterDto, HouseholdVm } from './people-records';

const WHOLE_LIST = { Page: -1, PageSize: -1 };

/** Every household with its address. All of them come at once, and the table pages them. */
@Component({
  imports: [
    AddressStateLabelComponent,
    FamilyFilterComponent,
    IconComponent,
    MobileActionDirective,
    REPORT_PAGE,
    TranslatePipe,
    ZipCodeLabelComponent,
  ],
  template: `<pn-report-page
    titleKey="reports.householdsReport"
    [list]="list"
    [columns]="columns"
    [keepsToolbarWhenEmpty]="hasMap"
    (export)="service.exportListHouseHolds($event)"
  >
    <pn-family-filter (filterChange)="list.loadFirstPage($event)" />
    @if (hasMap) {
      <button
        type="button"
        toolbar
        class="icon-button"
        mobileAction="map"
        order="3"
        [title]="'map.mapPeople' | translate"
        [attr.aria-label]="'map.mapPeople' | translate"
        (click)="mapPeople()"
      >
        <pn-icon icon="map-marked" />
      </button>
    }
    <ng-template pnReportHeader="AddressPart2">
      <span>{{ 'manageMemberFields.fields.AreaName' | translate }}/ <pn-address-state />/ <pn-zip-code /></span>
    </ng-template>
  </pn-report-page>`,
  styles: `
    pn-address-state,
    pn-address-state ::ng-deep label {
      display: inline;
      color: inherit;
      font: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HouseholdsComponent implements OnInit {
  protected readonly service = inject(ReportService);
  protected readonly hasMap =
    inject(MapService).isAvailable && inject(MemberSecurityService).isMemberFieldEnabled(Constants.MemberFields.Address);
  protected readonly list: ListPage<FamilyFilterDto, HouseholdVm> = new ListPage<FamilyFilterDto, HouseholdVm>(
    inject(DestroyRef),
    { ...FIRST_PAGE, ...ALL_FAMILIES },
    (filter) => this.service.getListHouseHolds({ ...filter, ...WHOLE_LIST }),
  );
  protected readonly columns: ReportColumn<HouseholdVm>[] = [
    { field: 'Name', headerKey: 'common.name', personId: (row) => row.Id },
    { field: 'AddressPart1', headerKey: 'manageMemberFields.fields.AddressLine', skipsEmpty: true },
    { field: 'AddressPart2', headerKey: 'manageMemberFields.fields.AreaName', skipsEmpty: true },
  ];
  private readonly map = inject(MapPeopleDialogService);

  ngOnInit(): void {
    this.list.load();
  }

  protected mapPeople(): void {
    void this.map.openModal({ url: 'Core/Report/MapHouseHolds', filter: { ...this.list.listedBy, ...WHOLE_LIST } });
  }
}
