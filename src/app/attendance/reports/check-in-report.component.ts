import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import type { KeyValue } from '@app/core/data/key-value';
import { AttendanceTypeFilter, BulkOperationType, FamilySearchType, Gender, ScheduleFilter } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { AddressService, MemberListType, MemberService, type MembersGridVm } from '@app/people';
import { BulkActionsComponent } from '@app/people/screens';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { PnDatePipe } from '@app/shared/pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { leadsToUnfinishedField } from '@app/shared/requests/unfinished-fields';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE } from '@app/shared/table/table';
import { MeetingsReportService } from './meetings-report.service';

const MONTH = 'MMMM yyyy';

/** What the service expects of a list of people that nothing is done with; a bulk action brings its own. */
const WHOLE_LIST = {
  OperationType: BulkOperationType.List,
  ExtraInfo: null,
  SelectAll: true,
  SelectedOrExcludedIds: [] as number[],
  CommunicateWith: FamilySearchType.All,
};

/** Who came, or did not, in a day, a month, a year or a period. */
@Component({
  imports: [
    BulkActionsComponent,
    DatePickerComponent,
    DateRangeComponent,
    FieldLabelComponent,
    FormsModule,
    LabelValuePairComponent,
    MatCheckbox,
    MatRadioModule,
    MatSlideToggle,
    MatTabsModule,
    MemberInfoComponent,
    PageHeaderComponent,
    PnDatePipe,
    ScrollToInvalidControlDirective,
    SelectComponent,
    SelectionCountComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './check-in-report.component.html',
  styleUrl: './reports.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CheckInReportComponent extends BaseComponent implements OnInit {
  private readonly dateUtility = inject(DateUtility);
  private readonly today = new Date();
  protected readonly form = {
    TypeFilter: AttendanceTypeFilter.Absent,
    ScheduleFilter: ScheduleFilter.Day,
    GroupId: 0,
    /** The picker of each mode but the period, in the order of the tabs. */
    picked: [this.today, this.today, this.today] as (Date | null)[],
    FromDate: this.dateUtility.getDateMomentFormat(this.today),
    ToDate: this.dateUtility.getDateMomentFormat(this.today),
    isLastAttendedChecked: false,
    since: null as Date | null,
    applyAdditionalOptions: false,
    MemberGenderFilter: Gender.All,
    AreaId: 0,
    AddressLine: '',
  };
  protected readonly modes = [
    { tabKey: 'checkinReportPage.searchByDay', labelKey: 'checkinReportPage.searchInDayLabel', view: 'month', format: undefined },
    { tabKey: 'checkinReportPage.searchByMonth', labelKey: 'checkinReportPage.searchInMonthLabel', view: 'year', format: MONTH },
    { tabKey: 'checkinReportPage.searchByYear', labelKey: 'checkinReportPage.searchInYearLabel', view: 'decade', format: 'yyyy' },
  ] as const;
  protected readonly genderKeys = ['gender.all', 'gender.male', 'gender.female', 'gender.unknown'];
  protected readonly textColumns = [
    { field: 'MemberMobile', key: 'checkinReportPage.checkinGrid.mobile', isContact: true },
    { field: 'MemberEmail', key: 'checkinReportPage.checkinGrid.email', isContact: true },
    { field: 'LastAttendedScheduleDay', key: 'checkinReportPage.checkinGrid.lastAttendedMeetingDate', isDate: true },
    { field: 'UserAttendanceCount', key: 'checkinReportPage.checkinGrid.attendanceCount' },
    { field: 'Rating', key: 'checkinReportPage.checkinGrid.attendanceRate' },
  ];
  protected readonly translate = inject(TranslateService);
  protected readonly security = inject(MemberSecurityService);
  protected readonly actionsUrl = Actions.Meeting.Report.attendanceDataReportActionsUrl;
  protected readonly memberType = MemberListType.NormalMember;
  protected groups: KeyValue<number, string>[] = [];
  protected areas: KeyValue<number, string>[] = [];
  protected membersGridVm?: MembersGridVm;
  protected isSinceMissing = false;
  /** What was searched by last; paging keeps to it. */
  protected usedFilter = this.getFilter();

  private readonly service = inject(MeetingsReportService);
  private readonly formats = inject(DateFormatService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly list = new ListPage(inject(DestroyRef), { Page: 1, PageSize: 20 }, ({ Page, PageSize }) => {
    const filter = { ...this.usedFilter, Page, PageSize };
    const request = this.service.readAttendanceDataReport({ ...WHOLE_LIST, ...filter });
    return request.pipe(tap((answer) => answer && (this.listedFilter = filter)));
  });
  /** What the shown rows were found by. Bulk actions go by it. */
  protected listedFilter: object = this.usedFilter;

  constructor() {
    super();
    this.list.reloadOn(inject(ModalCommunication).membersChangeAnnounced$);
    if (inject(PermissionService).holders.groups.read)
      this.requests.load(this.service.listGroupsWithMeeting(), (groups) => (this.groups = groups));
    this.requests.load(inject(AddressService).listAreasByCity(), (areas) => (this.areas = areas ?? []));
    this.requests.load(inject(MemberService).initMembersGrid(), (vm) => (this.membersGridVm = vm));
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.list.load();
  }

  /** The page may be open overnight. */
  protected get latest(): string {
    return this.dateUtility.getDateMomentFormat(new Date())!;
  }

  protected get isComplete(): boolean {
    const { ScheduleFilter: mode, picked, FromDate, ToDate } = this.form;
    return mode === ScheduleFilter.DateRange ? !!FromDate && !!ToDate : !!picked[mode - 1];
  }

  /** The values of the sentences that say what is searched. */
  protected get criteria() {
    const { form, formats } = this;
    const filter = this.getFilter();
    const mode = this.modes[form.ScheduleFilter - 1];
    const written = (date: Date | null, format?: string) =>
      date && format ? formats.getFormat(date, format, true) : formats.getDateFormat(date);
    const nameIn = (list: KeyValue<number, string>[], key: number) =>
      (key && list.find(({ Key }) => Number(Key) === key)?.Value) || '';
    return {
      searchDone: JSON.stringify(filter) === JSON.stringify(this.usedFilter),
      attendanceType: form.TypeFilter,
      gender: filter.MemberGenderFilter,
      hasGroup: form.GroupId > 0,
      groupName: nameIn(this.groups, form.GroupId),
      filterBy: form.ScheduleFilter,
      date: mode ? written(form.picked[form.ScheduleFilter - 1], mode.format) : formats.getDateFormat(form.FromDate),
      hasToDate: !mode,
      toDate: formats.getDateFormat(form.ToDate),
      hasAtLeastDate: !!filter.LastAttendedScheduleDate,
      atLeastDate: written(form.since, MONTH),
      hasArea: filter.AreaId > 0,
      areaName: nameIn(this.areas, filter.AreaId),
      hasStreet: !!filter.AddressLine,
      streetName: filter.AddressLine,
    };
  }

  protected search(table: { clearSelection(): void }): void {
    const { isLastAttendedChecked, since, TypeFilter } = this.form;
    this.isSinceMissing = isLastAttendedChecked && !since && TypeFilter === AttendanceTypeFilter.Absent;
    if (!this.isComplete || this.isSinceMissing || leadsToUnfinishedField()) return;
    // "All" were those of the last search.
    if (this.list.selection.selectAll) table.clearSelection();
    this.usedFilter = this.getFilter();
    this.list.loadFirstPage();
  }

  private getFilter() {
    const { picked, since, applyAdditionalOptions: isOn, ...form } = this.form;
    const [day, month, year] = picked;
    const moment = (date: Date | null) => this.dateUtility.getDateTimeMomentFormat(date);
    const hasSince = since && form.isLastAttendedChecked && form.TypeFilter === AttendanceTypeFilter.Absent;
    return {
      ...form,
      AttendAll: 0,
      MemberTypeFilter: 0,
      selectedDay: moment(day),
      selectedMonth: moment(month),
      selectedYear: moment(year),
      selectedFromDate: form.FromDate,
      selectedToDate: form.ToDate,
      selectedLastAttendedScheduleDate: moment(since),
      Day: this.dateUtility.getDateMomentFormat(day),
      Month: month && month.getMonth() + 1,
      Year: (form.ScheduleFilter === ScheduleFilter.Month ? month : year)?.getFullYear() ?? null,
      LastAttendedScheduleDate: hasSince
        ? this.dateUtility.getDateMomentFormat(new Date(since.getFullYear(), since.getMonth(), 0))
        : null,
      MemberGenderFilter: isOn ? form.MemberGenderFilter : Gender.All,
      AreaId: isOn ? Number(form.AreaId) : 0,
      AddressLine: isOn ? form.AddressLine.trim() : '',
    };
  }
}
