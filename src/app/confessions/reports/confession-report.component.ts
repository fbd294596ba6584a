import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { MatExpansionModule } from '@angular/material/expansion';
import { TranslatePipe } from '@ngx-translate/core';
import { CommunicationModule } from '@app/communication/screens';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { Grid, ScreenWidth } from '@app/core/constants/limits';
import { PermissionService } from '@app/core/permissions/permission.service';
import { WINDOW } from '@app/core/settings/window';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { MobileFilterDialogComponent } from '@app/shared/filter-menu/mobile-filter-dialog.component';
import { SearchPanelButtonComponent } from '@app/shared/filter-menu/search-panel-button.component';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { columnsNamed, type ReportColumn, ReportPageComponent } from '@app/shared/report-page/report-page';
import { SearchComponent } from '@app/shared/search/search.component';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import type { MemberConfessionFilterDto, MemberConfessionRow } from '../records/report-records';
import { ConfessionReportService } from './confession-report.service';

const MIN_DAYS = 30;
const NO_COUNT = { ConfessedTimesInPeriod: null, StartDate: null, EndDate: null };
const START: MemberConfessionFilterDto = {
  Page: 1,
  PageSize: Grid.defaultPageSizeGridDesktop,
  DidNotConfessSince: MIN_DAYS,
  SearchFilter: '',
  ...NO_COUNT,
};

const COLUMNS: ReportColumn<MemberConfessionRow>[] = [
  { field: 'NameFullName', headerKey: 'common.name', personId: (row) => row.Id, photo: (row) => row.Photopath },
  { field: 'Email', headerKey: 'common.Email', isContact: true },
  { field: 'Birthdate', headerKey: 'manageMemberFields.fields.BirthDate', isDate: true },
  { field: 'Mobile', headerKey: 'manageMemberFields.fields.Mobile', isContact: true },
  { field: 'SpiritualInfoConfessionLastDate', headerKey: 'confession.LastConfessionDate', isDate: true },
];

/** The people who have not confessed for a while. */
@Component({
  selector: 'pn-confession-report',
  imports: [
    MainButtonDirective,
    CommunicationModule,
    DateRangeComponent,
    FieldLabelComponent,
    IconComponent,
    MatExpansionModule,
    NumericComponent,
    PageHeaderComponent,
    ReportPageComponent,
    SearchComponent,
    SearchPanelButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './confession-report.component.html',
  styleUrl: './confession-report.component.scss',
  host: { '(window:resize)': 'onResize()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfessionReportComponent extends BaseComponent implements OnInit {
  readonly model = {
    minConfessSince: MIN_DAYS,
    minConfessedTimesInPeriod: 1,
    isAdvancedSearch: true,
    isConfessionExpanded: false,
  };
  protected readonly rights = inject(PermissionService).holders;
  protected readonly service = inject(ConfessionReportService);
  protected readonly columns = COLUMNS;
  protected readonly cardColumns = columnsNamed(COLUMNS, 'NameFullName', 'Mobile', 'Email');
  protected readonly smsUrl = Actions.Confession.Report.newConfessionSmsUrl;
  protected readonly list = new ListPage<MemberConfessionFilterDto, MemberConfessionRow>(
    inject(DestroyRef),
    { ...START },
    (filter) => this.service.listMemberConfession(filter),
  );
  private readonly hub = inject(ModalCommunication);
  private readonly changes = inject(ManageConfessionCommunicationService);
  private readonly dialogs = inject(MatDialog);
  private readonly page = inject(WINDOW);
  private width = this.page.innerWidth;

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
    this.list.reloadOn(this.changes.confessionChangedAnnounced$);
    this.list.load();
  }

  /** Criteria that are out of sight don't narrow a search. */
  protected searchFilter(SearchFilter: string): void {
    if (!this.model.isAdvancedSearch) this.resetFilter();
    this.list.loadFirstPage({ SearchFilter });
  }

  protected clearAdvancedSearch(): void {
    this.model.isAdvancedSearch = true;
    this.resetFilter();
    this.list.loadFirstPage();
  }

  protected openConfessionPanel(): void {
    this.model.isConfessionExpanded = true;
    this.list.filter.ConfessedTimesInPeriod = this.model.minConfessedTimesInPeriod;
  }

  protected closeConfessionPanel(): void {
    this.model.isConfessionExpanded = false;
    Object.assign(this.list.filter, NO_COUNT);
  }

  /** Only the width counts: a tablet's keyboard changes the height in the middle of typing. */
  protected onResize(): void {
    if (this.page.innerWidth === this.width) return;
    this.width = this.page.innerWidth;
    this.model.isAdvancedSearch = this.width < ScreenWidth.tabletView;
    if (this.model.isAdvancedSearch) return;
    this.dialogs.openDialogs.find((dialog) => dialog.componentInstance instanceof MobileFilterDialogComponent)?.close();
  }

  private resetFilter(): void {
    this.model.isConfessionExpanded = false;
    Object.assign(this.list.filter, START);
  }
}
