import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyValue } from '@app/core/data/key-value';
import { DateOrMonthFilter, MemberReportType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { MemberListType, type MembersGridColumn } from '@app/people';
import { MembersListComponent } from '@app/people/screens';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ReportFilterComponent } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ReportService } from '../shared/report.service';
import { AgeRangeComponent } from './age-range.component';
import { isBackwards, lastDayOf } from './day-range';
import { MemberReportCriteria, PeopleListHost } from './people-list-host';

const CONTACT: MembersGridColumn[] = [
  { titleKey: 'membersPage.mobile', field: 'Mobile', cssClass: 'text-nowrap' },
  { titleKey: 'membersPage.email', field: 'Email' },
];

const BIRTHDAYS = {
  type: MemberReportType.Birthday,
  titleKey: 'reports.birthdaysReport',
  date: 'Birthdate',
  columns: [
    ...CONTACT,
    { titleKey: 'manageMemberFields.fields.BirthDate', field: 'Birthdate', isDate: true, addHeaderAsMobileDesc: true },
    { titleKey: 'report.age', field: 'Age', cssClass: 'pn-menu-cell', addHeaderAsMobileDesc: true },
  ] as MembersGridColumn[],
} as const;

const ANNIVERSARIES = {
  type: MemberReportType.Marriage,
  titleKey: 'reports.weddingAnniversariesReport',
  date: 'MarriageDate',
  columns: [
    ...CONTACT,
    { titleKey: 'manageMemberFields.fields.MarriageDate', field: 'MarriageDate', isDate: true, addHeaderAsMobileDesc: true },
  ] as MembersGridColumn[],
} as const;

/** The people whose birthday or wedding anniversary lies in a month or between two days. */
@Component({
  imports: [
    AgeRangeComponent,
    DateRangeComponent,
    FieldLabelComponent,
    FormsModule,
    MembersListComponent,
    PageHeaderComponent,
    ReportFilterComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './member-report.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberReportComponent implements OnInit {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly translate = inject(TranslateService);
  private readonly service = inject(ReportService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly dates = inject(DateUtility);
  private readonly membersGrid = viewChild.required(MembersListComponent);

  protected readonly isMarriageReport = this.route.routeConfig?.path === 'Marriage';
  protected readonly occasion = this.isMarriageReport ? ANNIVERSARIES : BIRTHDAYS;
  protected readonly pageTitle = this.occasion.titleKey;
  protected readonly memberType = MemberListType.NormalMember;
  protected readonly people = new PeopleListHost(inject(DestroyRef), (filter) =>
    this.isMarriageReport ? this.service.listMemberMarriage(filter) : this.service.listMemberBirthday(filter),
  );
  protected readonly model = {
    /** As the controls hold it. */
    filterDto: this.initFilter(),
    modes: [
      new KeyValue(DateOrMonthFilter.ByDate, this.translate.instant('report.byDay')),
      new KeyValue(DateOrMonthFilter.ByMonth, this.translate.instant('report.byMonth')),
    ],
    months: this.dates.getMonths(this.translate),
    groups: null as KeyValue<number, string>[] | null,
  };
  /** As it was when Filter was last pressed. */
  protected usedFilterDto: MemberReportCriteria = { ...this.model.filterDto };

  protected get isByDay(): boolean {
    return this.model.filterDto.DateOrMonthFilter === DateOrMonthFilter.ByDate;
  }

  ngOnInit(): void {
    // The list follows other changes by itself. A corrected day may lie outside the period, and an age follows it.
    this.requests.listen(this.hub.membersChangeAnnounced$, ({ action }) => {
      if (action === ChangeAction.Update) this.membersGrid().reloadGrid(false, false);
    });
  }

  /** A range without one of its days does nothing. */
  protected filter(): void {
    const { filterDto } = this.model;
    const { FromDate, ToDate } = filterDto;
    if (this.isByDay && !(FromDate && ToDate)) return;
    this.usedFilterDto = { ...filterDto, ToDate: lastDayOf(FromDate, ToDate) };
    this.membersGrid().reloadGrid();
  }

  protected chooseDay(end: 'FromDate' | 'ToDate', day: string | null = null): void {
    const { filterDto } = this.model;
    filterDto[end] = day;
    if (isBackwards(filterDto.FromDate, filterDto.ToDate)) filterDto.FromDate = filterDto.ToDate = day;
  }

  private initFilter() {
    const asked = this.route.queryParamMap.get('date');
    const readable: unknown = this.dates.parseJsonDate(asked);
    const dayAsked = readable instanceof Date ? readable : new Date();
    const day = this.dates.getDateMomentFormat(asked ? dayAsked : this.dates.getDateOfFirstDayOfCurrentMonth());
    return {
      MemberReportType: this.occasion.type,
      DateOrMonthFilter: asked ? DateOrMonthFilter.ByDate : DateOrMonthFilter.ByMonth,
      Month: new Date().getMonth() + 1,
      FromDate: day,
      ToDate: day,
      GroupId: 0,
      MemberAgeFrom: undefined as number | null | undefined,
      MemberAgeTo: undefined as number | null | undefined,
    };
  }
}
