import dayjs from 'dayjs';
import { DateAndTime } from '@app/core/utilities/date-and-time';

/** The start and end that are picked for an event, and the limits of their pickers. */
export class EventTimes {
  /** The minutes between the times on offer, and how long an event lasts unless told. */
  readonly timePickerInterval = 30;
  readonly start: DateAndTime;
  readonly end: DateAndTime;
  isMultiDayEvent: boolean;
  /** The lowest day of the end. */
  minStartDate: Date | null = null;
  minEndTime: Date | null = null;
  maxStartDate: Date | null = null;
  /** The end from before "multi-day" was switched off, and the time that the one-day event got instead. */
  private formerEnd?: { date: Date | null; time: Date | null; timeThen: Date | null };
  /** Stays while the start's field is empty. */
  private startDay: Date;
  private isEndPicked = false;

  constructor(start: Date, end: Date) {
    this.startDay = start;
    this.start = new DateAndTime(start, start);
    this.end = new DateAndTime(end, end);
    this.isMultiDayEvent = isGreaterDate(end, start);
  }

  /** The end as it is saved: a one-day event ends on its start's day, whatever the hidden picker holds. */
  get savedEnd(): DateAndTime {
    return this.isMultiDayEvent ? this.end : new DateAndTime(this.start.date, this.end.time);
  }

  pickEnd(day: Date | null): void {
    this.end.date = day;
    this.isEndPicked = true;
    this.manageDatesTimes();
  }

  /** An end that the start has passed goes along. Midnight is a start that nobody has chosen yet. */
  pickStartTime(time: Date | null): void {
    const { date: midnight, dateTime: from } = this.start;
    const to = this.savedEnd.dateTime;
    this.start.time = time;
    const start = this.start.dateTime;
    if (start && from! > midnight! && to! > from! && to! <= start)
      this.end.dateTime = dayjs(start).add(dayjs(to).diff(from)).toDate();
    this.manageDatesTimes();
  }

  /** The end goes along by as many days, unless it was picked by hand and lies after the start. Gives their number. */
  moveStart(day: Date): number {
    const { start, end } = this;
    const days = dayjs(day).startOf('day').diff(dayjs(this.startDay).startOf('day'), 'day');
    start.date = this.startDay = day;
    this.isEndPicked &&= end.dateTime! > start.dateTime!;
    if (!this.isEndPicked) end.date = end.date && dayjs(end.date).add(days, 'day').toDate();
    this.manageDatesTimes();
    return days;
  }

  /** Whoever switches it off and on again finds the end where it was. */
  multiDaySwitched(): void {
    const { end, formerEnd } = this;
    const { date, time } = end;
    if (this.isMultiDayEvent && formerEnd?.date && this.start.date && formerEnd.date > this.start.date) {
      end.date = formerEnd.date;
      if (time?.getTime() === formerEnd.timeThen?.getTime()) end.time = formerEnd.time;
    }
    this.manageDatesTimes();
    if (!this.isMultiDayEvent) this.formerEnd = { date, time, timeThen: end.time };
  }

  /** Keeps the end after the start. */
  manageDatesTimes(): void {
    const start = this.start.dateTime;
    if (!start) return;
    const earliestEnd = dayjs(start).add(this.timePickerInterval, 'minute');
    const end = this.savedEnd.dateTime;
    if (end && end > start) this.end.date = end;
    else if (end) {
      const sameTime = new DateAndTime(earliestEnd.toDate(), end).dateTime!;
      this.end.dateTime = sameTime > start ? sameTime : earliestEnd.toDate();
    }
    const endsOnLaterDay = !!end && isGreaterDate(end, start);
    this.minStartDate = this.minEndTime = (endsOnLaterDay ? earliestEnd.startOf('day') : earliestEnd).toDate();
  }

  /** The translation key of what is wrong with each picker; empty when nothing is. */
  errors(isAllDay: boolean): Record<'startDate' | 'startTime' | 'endDate' | 'endTime', string> {
    const { start, savedEnd: end } = this;
    const required = (value: Date | null) => (value ? '' : 'validationsMsg.required');
    const isBackwards = !!start.date && !!end.date && (isAllDay ? end.date < start.date : end.dateTime! <= start.dateTime!);
    const backwards = isBackwards ? 'schedulePage.endBeforeStart' : '';
    return {
      startDate: required(start.date),
      startTime: isAllDay ? '' : required(start.time),
      endDate: this.isMultiDayEvent ? required(end.date) || (isAllDay ? backwards : '') : '',
      endTime: isAllDay ? '' : required(end.time) || backwards,
    };
  }
}

/** Whether the day of `a` lies after the day of `b`. */
export function isGreaterDate(a: Date, b: Date): boolean {
  return dayjs(a).isAfter(b, 'day');
}
