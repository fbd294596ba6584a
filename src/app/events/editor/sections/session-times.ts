import dayjs from 'dayjs';
import { DateAndTime } from '@app/core/utilities/date-and-time';

const LAST_MINUTE = 24 * 60 - 1;

/** A session's start and end, kept inside its event, and the limits of their time pickers. */
export class SessionTimes {
  /** The minutes between the times on offer, and the least gap on offer between start and end. */
  readonly sessionTimePickerInterval = 15;
  readonly start: DateAndTime;
  readonly end: DateAndTime;
  readonly multiDays: boolean;
  readonly min: { startTime?: Date; endTime?: Date } = {};
  readonly max: { startTime?: Date; endTime?: Date } = {};

  constructor(
    readonly eventStart: Date,
    readonly eventEnd: Date,
    start: Date,
    end: Date,
  ) {
    this.multiDays = !isSameDay(eventStart, eventEnd);
    // The event may have become shorter since the session was made.
    const dayInside = (date: Date) => (date < eventStart ? eventStart : date > eventEnd ? eventEnd : date);
    this.start = new DateAndTime(dayInside(start), start);
    this.end = new DateAndTime(dayInside(end), end);
    this.manageDatesTimes();
  }

  get isStartMissing(): boolean {
    return !this.start.date || !this.start.time;
  }

  get isEndMissing(): boolean {
    return !this.end.date || !this.end.time;
  }

  manageDatesTimes(): void {
    const { start, end, eventStart, eventEnd } = this;
    if (start.date && end.date && end.date < start.date) end.date = start.date;
    if (!this.isStartMissing && start.dateTime! < eventStart) start.time = eventStart;
    if (!this.isEndMissing && end.dateTime! > eventEnd) end.time = eventEnd;
    if (!this.isStartMissing && !this.isEndMissing && end.dateTime! < start.dateTime!) end.time = null;
    this.setLimits();
  }

  private setLimits(): void {
    const { start, end, eventStart, eventEnd, sessionTimePickerInterval: step } = this;
    const lastOfDay = LAST_MINUTE + 1 - step;
    this.min.startTime = timeAt(isSameDay(start.date, eventStart) ? minutesOf(eventStart) : 0);
    this.max.startTime = timeAt(isSameDay(start.date, eventEnd) ? minutesOf(eventEnd) - step : lastOfDay);
    this.min.endTime = timeAt(start.time && isSameDay(end.date, start.date) ? minutesOf(start.time) + step : 0);
    this.max.endTime = timeAt(isSameDay(end.date, eventEnd) ? minutesOf(eventEnd) : lastOfDay);
  }
}

const isSameDay = (a: Date | null, b: Date | null): boolean => dayjs(a).isSame(b, 'day');
const minutesOf = (date: Date): number => date.getHours() * 60 + date.getMinutes();

/** The pickers read only the time of day; on this day no clocks were changed. */
const timeAt = (minutes: number): Date => new Date(2001, 0, 1, 0, Math.max(0, Math.min(LAST_MINUTE, minutes)));
