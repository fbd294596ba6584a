import { DestroyRef, Directive, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { type Observable, Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import type { KeyValue } from '@app/core/data/key-value';
import { Gender, SortDirection } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { environment } from '@app/core/settings/environment';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { sortRows } from '@app/shared/table/sort-rows';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { EventAttendanceRow, EventReportFilter } from '../records/reports';
import { EventBaseReportService } from './event-base-report.service';

const DAYS_SHOWN = 30;
const DAY_LENGTH = 'YYYY-MM-DD'.length;
const MOMENT_LENGTH = 'YYYY-MM-DDTHH:mm'.length;

/** What the reports of a repeating and of a one-time event share. */
@Directive()
export abstract class EventBaseReportComponent extends BaseComponent {
  protected readonly service = inject(EventBaseReportService);
  protected readonly translate = inject(TranslateService);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly filter: EventReportFilter = {
    SearchText: '',
    EventId: Number(inject(ActivatedRoute).snapshot.params['id']),
    Gender: Gender.All,
    GroupId: 0,
    From: null,
    To: null,
  };
  protected readonly isGenderAvailable = inject(MemberSecurityService).isMemberFieldEnabled('Gender');
  private readonly dateUtility = inject(DateUtility);
  protected readonly genders = ['gender.all', 'gender.male', 'gender.female', 'gender.unknown'].map((key, Key) => ({
    Key,
    Value: this.translate.instant(key),
  }));
  protected readonly byName = { Member: 'Name', SortDirection: SortDirection.Ascending };
  protected readonly canExport = !environment.isNative;
  protected groups: KeyValue<number, string>[] = [];
  protected cards: DashboardCard[] = [];
  protected eventName = '';
  protected dataSource?: GridDataSource<EventAttendanceRow>;
  /** What the table's rows were found by. The export goes by it, whatever has been chosen since. */
  protected listedBy?: EventReportFilter;
  protected dateColumns: { field: string; header: string }[] = [];

  /** The moments between which the report starts; the filter shows their days. */
  private readonly period = { From: '', To: '' };
  private readonly formats = inject(DateFormatService);
  private running = new Subscription();

  constructor() {
    super();
    this.endPeriod(this.dateUtility.getDateTimeMomentFormat(new Date())!);
  }

  /** `last` is a day or a moment. */
  protected endPeriod(last: string): void {
    const { dateUtility: dates, filter, period } = this;
    const first = dates.addDaysToDate(-DAYS_SHOWN, dates.getNewMomentDate(last));
    period.From = dates.getDateTimeMomentFormat(first)!;
    period.To = last;
    filter.From = period.From.slice(0, DAY_LENGTH);
    filter.To = last.slice(0, DAY_LENGTH);
  }

  /** The filter as it is sent. A bare day would count as its midnight, and the meetings of the last day would be missing. */
  protected get timedFilter(): EventReportFilter {
    const { filter, period } = this;
    const timed = (day: string | null, moment: string, time: string) =>
      day && (moment.startsWith(`${day}T`) ? moment.slice(0, MOMENT_LENGTH) : `${day}T${time}`);
    return { ...filter, From: timed(filter.From, period.From, '00:00'), To: timed(filter.To, period.To, '23:59') };
  }

  protected getEventGroups(): void {
    this.filter.GroupId = 0;
    this.requests.load(this.service.listEventGroups(this.filter.EventId), (groups) => (this.groups = groups ?? []));
  }

  /** Answers to the filter before no longer count. */
  protected startOver(): void {
    this.running.unsubscribe();
    this.running = new Subscription();
    this.read(this.service.getEventCards(this.filter.EventId), (cards) => (this.cards = cards));
  }

  protected read<Answer>(request: Observable<Answer | null>, show: (answer: Answer) => void): void {
    this.running.add(this.requests.load(request, (answer) => answer && show(answer)));
  }

  protected showTable(name: string, fields: string[], rows: EventAttendanceRow[], listedBy: EventReportFilter): void {
    this.listedBy = listedBy;
    const separator = this.formats.dateStringFormat?.includes('-') ? '-' : '/';
    this.eventName = name;
    this.dateColumns = fields
      .filter((field) => field.includes('d_'))
      .map((field) => ({ field, header: field.replace('d_', '').replaceAll('X', separator) }));
    // People without a record share the id 0.
    const Data = rows.map((row, RowId) => ({ ...row, RowId }));
    this.dataSource = { Data: sortRows(Data, { active: 'Name', direction: 'asc' }), Total: rows.length, ServerPaging: false };
  }
}
