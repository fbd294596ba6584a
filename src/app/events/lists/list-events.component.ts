import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Storages } from '@app/core/constants/storage-keys';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { MultipleColorPaletteComponent } from '@app/shared/color-palette/multiple-color-palette.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { FirstEntryComponent } from '@app/shared/floating-action/first-entry.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnTrimStringPipe } from '@app/shared/pipes';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { CalendarService } from '../records/calendar.service';
import { CalendarVm } from '../records/calendar-vm';
import { EventService } from '../records/event.service';
import { EventListItemVm } from '../records/event-views';
import { dayIn, dayOfMonth } from './date-ranges';
import { EventHelper } from './event-helper';
import { EventInfoIconsComponent } from './event-info-icons.component';

/** The filter as it stands in the address and in storage. */
interface KeptFilter {
  startDate?: string;
  endDate?: string;
  /** Joined by ","; empty for all, also for those that are added later. */
  calendarsIds?: string;
}

const DETAILS_PAGE = '/Core/EventDetails/';

/** The events that take place within a range of days. */
@Component({
  imports: [
    DateRangeComponent,
    EventInfoIconsComponent,
    FabBtnDirective,
    FormsModule,
    IconComponent,
    MultipleColorPaletteComponent,
    FirstEntryComponent,
    NoDataResultComponent,
    PnTrimStringPipe,
    ReportFilterComponent,
    TranslatePipe,
  ],
  templateUrl: './list-events.component.html',
  styleUrl: './list-events.component.scss',
  host: { class: 'events-container d-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListEventsComponent extends BaseComponent implements OnInit {
  protected readonly model = {
    /** Null until the first answer. */
    eventList: null as EventListItemVm[] | null,
    calendarsList: [] as CalendarVm[],
    StartDate: null as string | null | undefined,
    EndDate: null as string | null | undefined,
    CalendarsIds: [] as number[],
  };
  protected readonly calendarFields = { key: 'Id', display: 'Name' };
  protected readonly helper = inject(EventHelper);
  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly calendars = inject(CalendarService);
  private readonly calendarNews = inject(EventEmitterService).listeners.calendars;
  private readonly events = inject(EventService);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly navigation = inject(PnNavigation);
  private readonly query = inject(ActivatedRoute).snapshot.queryParams;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private listing?: Subscription;

  ngOnInit(): void {
    const { model, requests } = this;
    this.clearBodyContentWithoutSkeleton();
    const { startDate, endDate, calendarsIds = '' } = this.keptFilter();
    model.StartDate = dayIn(startDate) ?? dayOfMonth(0, 1);
    model.EndDate = dayIn(endDate) ?? dayOfMonth(this.query['thisMonth'] ? 1 : 2, 0);
    model.CalendarsIds = String(calendarsIds)
      .split(',')
      .map(Number)
      .filter((id) => Number.isInteger(id) && id > 0);
    this.listEvents();

    requests.load(this.calendars.listCalendars(true), (list) => list && this.offerCalendars(list));
    requests.listen<CalendarVm>(this.calendarNews.deleted, (deleted) =>
      this.offerCalendars(model.calendarsList.filter(({ Id }) => Id !== deleted.Id)),
    );
    requests.listen<CalendarVm>(this.calendarNews.added, (added) => {
      model.calendarsList = [...model.calendarsList, added];
      model.CalendarsIds = [...model.CalendarsIds, added.Id];
    });
    requests.listen<CalendarVm>(this.calendarNews.updated, (sent) => {
      model.calendarsList = model.calendarsList.map((one) => (one.Id === sent.Id ? { ...one, ...sent } : one));
      this.listEvents();
    });
    requests.listen(this.hub.eventChangeAnnounced$, () => this.listEvents());
  }

  protected filter(): void {
    const { StartDate: startDate, EndDate: endDate, CalendarsIds, calendarsList } = this.model;
    if (!startDate || !endDate) return;
    const isAll = CalendarsIds.length === calendarsList.length;
    const kept: KeptFilter = { startDate, endDate, calendarsIds: isAll ? '' : CalendarsIds.join(',') };
    void this.navigation.updateUrl({ queryParams: kept });
    this.localStorage.set(Storages.eventsFilter, kept, true);
    this.listEvents();
  }

  protected addressOf(row: EventListItemVm): string {
    return `/${this.navigation.CurrentChurchServiceId}${DETAILS_PAGE}${row.Id}`;
  }

  /** A plain click takes the range along; one for a new tab is left to the browser. */
  protected openEventDetails(row: EventListItemVm, click: MouseEvent): void {
    if (click.ctrlKey || click.metaKey || click.shiftKey) return;
    click.preventDefault();
    const { StartDate, EndDate } = this.model;
    const range = StartDate && EndDate ? `?startDate=${StartDate}&endDate=${EndDate}` : '';
    void this.navigation.navigate(`${DETAILS_PAGE}${row.Id}${range}`);
  }

  protected createEvent(): void {
    this.modals.openModal('/Meetings/Schedule/New');
  }

  /** A filter may name calendars that are gone. With none of its calendars left, it stands for all. */
  private offerCalendars(list: CalendarVm[]): void {
    const { model } = this;
    const all = list.map(({ Id }) => Id);
    const left = model.CalendarsIds.filter((id) => all.includes(id));
    const hasLostSome = left.length < model.CalendarsIds.length;
    model.calendarsList = list;
    model.CalendarsIds = left.length ? left : all;
    if (hasLostSome) this.listEvents();
  }

  private keptFilter(): KeptFilter {
    if (this.query['startDate']) return this.query;
    const stored = this.localStorage.get<KeptFilter>(Storages.eventsFilter, true);
    // Days that are over would hide what is to come.
    if (stored?.endDate && stored.endDate < dayOfMonth(0, new Date().getDate())) return { calendarsIds: stored.calendarsIds };
    if (stored) void this.navigation.updateUrl({ queryParams: stored });
    return stored ?? {};
  }

  private listEvents(): void {
    const { StartDate, EndDate, CalendarsIds } = this.model;
    if (!StartDate || !EndDate) return;
    this.listing?.unsubscribe();
    this.listing = this.requests.load(this.events.listEvents({ StartDate, EndDate, CalendarsIds }), (rows) => {
      this.model.eventList = rows.map((row) => ({
        ...row,
        DetailsPartOne: this.helper.setPartOneTranslatedValues(row.DetailsPartOne, row.RecurrenceType, row.WeeksInterval),
      }));
    });
  }
}
