import dayjs from 'dayjs';
import type { DateInput } from './date.utility';

type Part = DateInput | null | undefined;

/** A day and a time of day that are edited apart. A part that was cleared stays empty. */
export class DateAndTime {
  private day: Date | null = null;
  private hours: Date | null = null;

  constructor(date: Part, time: Part) {
    this.date = date;
    this.time = time;
  }

  get date(): Date | null {
    return this.day;
  }
  set date(value: Part) {
    this.day = this.getDateOnly(value);
  }

  get time(): Date | null {
    return this.hours;
  }
  set time(value: Part) {
    this.hours = value ? dayjs(value).toDate() : null;
  }

  /** None without a day; without a time the day's midnight. */
  get dateTime(): Date | null {
    if (!this.day) return null;
    return dayjs(this.day)
      .hour(this.hours?.getHours() ?? 0)
      .minute(this.hours?.getMinutes() ?? 0)
      .toDate();
  }
  set dateTime(value: Part) {
    this.date = value;
    this.time = value;
  }

  get clone(): Date | null {
    return this.dateTime;
  }

  getDateOnly(value: Part): Date | null {
    return value ? dayjs(value).startOf('day').toDate() : null;
  }
}
