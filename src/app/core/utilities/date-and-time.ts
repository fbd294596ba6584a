import dayjs from 'dayjs';
import type { DateInput } from './date.utility';

const dateOf = (value: DateInput | null) => (value === null ? new Date(0) : dayjs(value).toDate());

/** A day and a time of day that are edited apart. */
export class DateAndTime {
  private day!: Date;
  private hours!: Date;

  constructor(date: DateInput | null, time: DateInput | null) {
    this.date = date;
    this.time = time;
  }

  get date(): Date {
    return this.day;
  }
  set date(value: DateInput | null) {
    this.day = this.getDateOnly(value);
  }

  get time(): Date {
    return this.hours;
  }
  set time(value: DateInput | null) {
    this.hours = dateOf(value);
  }

  get dateTime(): Date {
    return dayjs(this.day).hour(this.hours.getHours()).minute(this.hours.getMinutes()).toDate();
  }
  set dateTime(value: DateInput | null) {
    this.date = value;
    this.time = value;
  }

  get clone(): Date {
    return this.dateTime;
  }

  getDateOnly(value: DateInput | null): Date {
    return dayjs(dateOf(value)).startOf('day').toDate();
  }
}
