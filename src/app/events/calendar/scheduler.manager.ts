import { inject, Injectable, NgZone, OnDestroy, signal } from '@angular/core';
import dayjs from 'dayjs';
import { Calendar, type CalendarOptions, type EventDisplayInfo, type EventInput } from 'fullcalendar';
import dayGrid from 'fullcalendar/daygrid';
import interaction from 'fullcalendar/interaction';
import list from 'fullcalendar/list';
import theme from 'fullcalendar/themes/classic';
import timeGrid from 'fullcalendar/timegrid';
import { CalendarView } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { writeDate } from '@app/core/formats/date-pattern';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { addDays } from '../repeat/day-number';
import type { CalendarEntry } from './calendar-entries';
import { AGENDA_DAYS, trimYear, yearAgendaEnd } from './calendar-ranges';
import { entryContent } from './entry-content';

/** What the widget asks of the screen around it, and tells it. */
export interface SchedulerHost {
  isNarrow(): boolean;
  showsDetails(): boolean;
  /** Other days are shown; both are included. */
  rangeShown(from: string, to: string): void;
  entryChosen(entry: CalendarEntry): void;
  slotChosen(start: Date): void;
  dayChosen(day: Date): void;
}

const MOST_IN_A_DAY = 5;
/** So many entries of an agenda are drawn at first, and again whenever the end of its list comes as near as this. */
const PORTION = 200;
const NEAR = 800;
const LONG_DAY = 'dddd, MMMM dd, yyyy';

const dayText = (date: Date): string => dayjs(date).format('YYYY-MM-DD');
const entryOf = ({ event }: Pick<EventDisplayInfo, 'event'>): CalendarEntry => event.extendedProps['entry'];
const isAgenda = (view: string): boolean => view === CalendarView.Agenda || view === CalendarView.AgendaYearView;

/** Drives the calendar library, outside the framework's change tracking. */
@Injectable()
export class SchedulerManager implements OnDestroy {
  readonly view = signal(CalendarView.Agenda);
  readonly title = signal('');

  private readonly formats = inject(DateFormatService);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private readonly zone = inject(NgZone);
  private calendar?: Calendar;
  private host!: SchedulerHost;
  private shown: EventInput[] = [];
  private drawn = PORTION;

  /** Drawn again, as after a change of language, it stays on its days. */
  drawScheduler(element: HTMLElement, host: SchedulerHost): void {
    const initialDate = this.calendar?.getDate();
    this.host = host;
    this.zone.runOutsideAngular(() => {
      this.calendar?.destroy();
      this.calendar = new Calendar(element, { ...this.options(), ...this.texts(), initialDate });
      this.calendar.render();
      element.addEventListener('scroll', this.scrolled, true);
    });
  }

  ngOnDestroy(): void {
    this.calendar?.destroy();
    this.calendar = undefined;
  }

  showEntries(entries: readonly CalendarEntry[], colorOf: (calendarId: number) => string | undefined): void {
    const shown = entries.map((entry) => ({
      title: entry.Title,
      allDay: entry.IsAllDay,
      start: entry.IsAllDay ? entry.Start.slice(0, 10) : entry.Start,
      // The library's end is the first moment after the entry.
      end: entry.IsAllDay ? addDays(entry.End.slice(0, 10), 1) : entry.End,
      color: colorOf(entry.OwnerID),
      extendedProps: { entry },
    }));
    this.shown = shown.sort((a, b) => Number(a.start > b.start) - Number(a.start < b.start));
    this.drive((calendar) => calendar.refetchEvents());
  }

  /** For paper, where nobody can scroll on or open a crowded day. */
  drawAll(): void {
    this.draw(Infinity);
    this.drive((calendar) => calendar.setOption('dayMaxEvents', false));
  }

  /** For the screen again. */
  limitDays(): void {
    this.drive((calendar) => calendar.setOption('dayMaxEvents', MOST_IN_A_DAY));
  }

  /** In the views of hours, the night is not what one wants to see first. */
  scrollToFirstEvent(): void {
    const [first] = this.shown.flatMap(({ allDay, start }) => (allDay ? [] : String(start).slice(11, 13))).sort();
    if (first) this.drive((calendar) => calendar.scrollToTime(`${first}:00`));
  }

  changeView(view: CalendarView, day?: Date): void {
    this.view.set(view);
    this.drive((calendar) => calendar.changeView(view, day));
  }

  move(step: -1 | 0 | 1): void {
    this.drive((calendar) => {
      if (!step) calendar.today();
      else if (isAgenda(this.view())) calendar.incrementDate({ days: step * AGENDA_DAYS });
      else if (step > 0) calendar.next();
      else calendar.prev();
    });
  }

  setHeight(height: number | 'auto'): void {
    this.drive((calendar) => calendar.setOption('height', height));
  }

  private readonly scrolled = ({ target }: Event): void => {
    const { scrollHeight, scrollTop, clientHeight } = target as Element;
    if (scrollHeight - scrollTop - clientHeight < NEAR) this.draw(this.drawn + PORTION);
  };

  private draw(count: number): void {
    const isWhole = this.shown.length <= this.drawn || !isAgenda(this.view());
    this.drawn = count;
    if (!isWhole) this.drive((calendar) => calendar.refetchEvents());
  }

  /** The library draws an agenda from its first to its last day, which takes long in a large church: it gets the first days. */
  private entriesToDraw(): EventInput[] {
    const next = isAgenda(this.view()) && this.shown[this.drawn];
    if (!next) return this.shown;
    const end = addDays(String(next.start).slice(0, 10), 1);
    return this.shown
      .filter(({ start }) => String(start) < end)
      .map((one) => (String(one.end) <= end ? one : { ...one, end, extendedProps: { ...one.extendedProps, goesOn: true } }));
  }

  private drive(action: (calendar: Calendar) => void): void {
    this.zone.runOutsideAngular(() => this.calendar && action(this.calendar));
  }

  private options(): CalendarOptions {
    const { host, zone } = this;
    const hours = { type: 'timeGrid', slotEventOverlap: false, dayMaxEvents: MOST_IN_A_DAY };
    return {
      plugins: [theme, dayGrid, timeGrid, list, interaction],
      headerToolbar: false,
      borderless: true,
      firstDay: this.globals.firstDayOfTheWeek,
      initialView: this.view(),
      views: {
        [CalendarView.Day]: { ...hours, duration: { days: 1 } },
        [CalendarView.Week]: { ...hours, duration: { weeks: 1 } },
        [CalendarView.Month]: { type: 'dayGrid', duration: { months: 1 }, dayMaxEvents: MOST_IN_A_DAY },
        [CalendarView.Agenda]: { type: 'list', duration: { days: AGENDA_DAYS } },
        [CalendarView.AgendaYearView]: {
          type: 'list',
          visibleRange: (day: Date) => ({
            start: dayText(day),
            end: addDays(yearAgendaEnd(dayText(day), dayText(new Date())), 1),
          }),
        },
      },
      scrollTime: '08:00',
      navLinks: true,
      eventInteractive: true,
      eventDisplay: 'block',
      events: (_, give) => give(this.entriesToDraw()),
      eventClass: ({ view }) => (isAgenda(view.type) ? 'calendar-entry in-list' : 'calendar-entry in-grid'),
      columnEventClass: 'in-hours',
      eventInnerClass: 'entry-inner',
      noEventsClass: 'calendar-empty',
      eventContent: (info) => ({ domNodes: entryContent(entryOf(info), this.timeOf(info), host.showsDetails()) }),
      eventClick: (info) => zone.run(() => host.entryChosen(entryOf(info))),
      dateClick: ({ date }) => zone.run(() => host.slotChosen(date)),
      navLinkDayClick: (day) => zone.run(() => host.dayChosen(day)),
      datesSet: ({ start, end, view }) => {
        const last = dayjs(end).subtract(1, 'day').toDate();
        this.title.set(this.titleOf(view.currentStart, last));
        this.drawn = PORTION;
        host.rangeShown(dayText(start), dayText(last));
      },
    };
  }

  private texts(): CalendarOptions {
    const { translate } = this;
    const shortDate = trimYear(this.formats.dateStringFormat ?? 'dd/MM');
    const headerPattern = (view: string) => (view === CalendarView.Week && this.host.isNarrow() ? 'dd' : `ddd ${shortDate}`);
    return {
      locale: this.formats.culture,
      direction: translate.isRtl ? 'rtl' : 'ltr',
      allDayText: translate.instant('calendar.allDay'),
      noEventsText: translate.instant('calendar.noEvents'),
      eventsHint: translate.instant('common.meetings'),
      closeHint: translate.instant('common.close'),
      moreLinkContent: ({ num, isNarrow }) => (isNarrow ? `+${num}` : translate.instant('calendar.moreItems', { count: num })),
      moreLinkHint: (count) => translate.instant('calendar.moreItems', { count }),
      // A day's link is named by what it shows; a month's bare number gets the whole date.
      navLinkHint: (_, day) => this.write(day, this.view() === CalendarView.Month ? 'dddd, MMMM d, yyyy' : LONG_DAY),
      dayHeaderDidMount: ({ el }) => el.querySelector('[role=link]')?.removeAttribute('aria-label'),
      dayHeaderContent: ({ date, view, inPopover, text }) => {
        if (inPopover) return this.write(date, LONG_DAY);
        return view.type === CalendarView.Month ? text : this.write(date, headerPattern(view.type));
      },
      dayCellTopContent: ({ date, view }) => (view.type === CalendarView.Month ? String(date.getDate()) : ''),
      listDayHeaderContent: ({ date }) => this.write(date, LONG_DAY),
      listDayAltFormat: false,
      slotHeaderContent: ({ date }) => this.formats.getTimeFormat(date),
    };
  }

  private titleOf(first: Date, last: Date): string {
    if (this.view() === CalendarView.Month) return this.write(first, 'MMMM yyyy');
    if (this.view() === CalendarView.Day) return this.write(first, LONG_DAY);
    const pattern = this.host.isNarrow() ? 'MMM dd' : LONG_DAY;
    return `${this.write(first, pattern)} - ${this.write(last, pattern)}`;
  }

  /** An entry of several days names its start on the first of them and its end on the last. */
  private timeOf({ event, view, isStart, isEnd }: EventDisplayInfo): string {
    const time = (moment: Date | null) => this.formats.getTimeFormat(moment);
    if (!isAgenda(view.type)) return event.allDay || !isStart ? '' : time(event.start);
    if (event.allDay || (!isStart && !isEnd)) return this.translate.instant('calendar.allDay');
    if (!event.end) return time(event.start);
    return `${isStart ? time(event.start) : '…'} - ${isEnd && !event.extendedProps['goesOn'] ? time(event.end) : '…'}`;
  }

  private write(date: Date, pattern: string): string {
    return writeDate(date, pattern, this.formats.culture);
  }
}
