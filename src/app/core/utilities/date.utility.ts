import { Injectable } from '@angular/core';
import dayjs, { type Dayjs, type ManipulateType, type OpUnitType, type QUnitType } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import { forEach } from '../base/values';
import { Dates } from '../constants/formats';
import { KeyValue } from '../data/key-value';
import { Month } from '../enums/church.enums';
import { enumMembers } from '../enums/enumeration';
import { ObjectDetect } from './object-detect';

dayjs.extend(customParseFormat);

export type DateInput = Date | string | number;
type Maybe<Value> = Value | null | undefined;

/**
 * Reading, writing and moving dates. All are in the device's own time zone, and a date without
 * a time is a local day, west of Greenwich too.
 */
@Injectable({ providedIn: 'root' })
export class DateUtility {
  private readonly objectDetect = new ObjectDetect();

  /** A text that reads as a date becomes one; anything else comes back as it is. */
  parseJsonDate(value: any): any {
    if (this.objectDetect.isNil(value)) return null;
    return this.objectDetect.isDate(value) ? dayjs(value).toDate() : value;
  }

  /** Writes the record's dates as the server reads them, in place. */
  updateDatePropertiesMomentFormat(record: object, time = true): void {
    const members = record as Record<string, unknown>;
    for (const [name, value] of Object.entries(members)) {
      if (value instanceof Date) members[name] = time ? this.getDateTimeMomentFormat(value) : this.getDateMomentFormat(value);
    }
  }

  getDateMomentFormatOfArrayOfObject(records: Maybe<readonly object[]>): void {
    forEach(records, (record) => {
      const members = record as Record<string, unknown>;
      for (const name in members) {
        if (members[name] instanceof Date) members[name] = this.getDateMomentFormat(members[name]);
      }
    });
  }

  /** 8:30 PM. */
  getTimeFromDate(value: Maybe<DateInput>): string {
    return value ? dayjs(value).format('h:mm A') : '';
  }

  getNewMomentDate(value?: Maybe<DateInput>): Date {
    return dayjs(value).toDate();
  }

  /** 2024-03-05T14:07. */
  getDateTimeMomentFormat(value: Maybe<DateInput>): string | null {
    return value ? dayjs(value).format(`${Dates.dbDateFormat}T${Dates.time24HFormat}`) : null;
  }

  /** 2024-03-05. */
  getDateMomentFormat(value: Maybe<DateInput>): string | null {
    return value ? dayjs(value).format(Dates.dbDateFormat) : null;
  }

  getDateOnly(value: Maybe<DateInput>): Date | null {
    return value ? startOfDay(value) : null;
  }

  /** Moves the given date itself. */
  addDaysToDate(days: number, date: Date = new Date()): Date {
    date.setDate(date.getDate() + days);
    return date;
  }

  addMinutesToDate(date: DateInput, minutes: number): Date {
    return moved(date, minutes, 'minute');
  }

  /** A day that the target month lacks becomes its last day. */
  addMonthesToDate(date: DateInput, months: number): Date {
    return moved(date, months, 'month');
  }

  getMonths(translate: { instant(key: string): string }): KeyValue<Month, string>[] {
    return enumMembers<Month>(Month).map(({ value, name }) => new KeyValue(value, translate.instant(`month.${name}`)));
  }

  getDateOfFirstDayOfCurrentMonth(): Date {
    return this.getFirstDateOfMonth();
  }

  getDateOfLasttDayOfCurrentMonth(): Date {
    return lastDayOfMonth(0);
  }

  getDateOfLasttDayOfNextMonth(): Date {
    return lastDayOfMonth(1);
  }

  getDateOfFirstDayOfCurrentYear(): Date {
    return dayjs().startOf('year').toDate();
  }

  getDateOfLastDayOfCurrentYear(): Date {
    return startOfDay(dayjs().endOf('year'));
  }

  getFirstDateOfMonth(offset = 0): Date {
    return dayjs().startOf('month').add(offset, 'month').toDate();
  }

  /** `a` minus `b` in whole units. */
  diffDates(a: Maybe<DateInput>, b: Maybe<DateInput>, unit: QUnitType | OpUnitType): number {
    return dayjs(a).diff(b, unit);
  }

  subtractWeekFromDate(date: DateInput): Date {
    return startOfDay(moved(date, -7, 'day'));
  }

  getYesterdy(): Date {
    return startOfDay(moved(new Date(), -1, 'day'));
  }

  subtractMonthFromDate(date: DateInput, months = 1): Date {
    return moved(date, -months, 'month');
  }
}

const moved = (date: DateInput, by: number, unit: ManipulateType) => dayjs(date).add(by, unit).toDate();
const startOfDay = (value: DateInput | Dayjs) => dayjs(value).startOf('day').toDate();
const lastDayOfMonth = (offset: number) => startOfDay(dayjs().startOf('month').add(offset, 'month').endOf('month'));

/** The text read with a pattern of the date library ("YYYY-MM-DD HH:mm"), leniently. */
export function toMoment(text: string, pattern: string): Dayjs {
  return dayjs(text, pattern);
}

export function parseDate(text: string, pattern: string): Date {
  return toMoment(text, pattern).toDate();
}

/** `pattern` is the date library's. */
export function formatDate(pattern: string, value: DateInput = new Date()): string {
  return dayjs(value).format(pattern);
}

/** { day: "05", month: "March", year: "2024" }. */
export function splitDate(value: DateInput): { day: string; month: string; year: string } {
  const [day, month, year] = formatDate('DD MMMM YYYY', value).split(' ');
  return { day, month, year };
}

/** The service writes a time in the person's language: Danish has a point in it, Arabic its own letters for AM and PM. */
const TIME = /(\d{1,2})(?:[:.](\d{1,2}))?.*?(?:(AM|\u0635)|(PM|\u0645)|$)/i;
const TWELVE = 12;

/** The day of a date text with a time such as "08:30 PM", "8 PM" or "20:30"; without one it begins at midnight. */
export function combineDateAndTime(date: string, time: string): Date {
  const day = dayjs(date.split('T')[0]);
  const [, written, minute, morning, afternoon] = TIME.exec(time) ?? [];
  let hour = Number(written ?? 0);
  if (afternoon && hour < TWELVE) hour += TWELVE;
  if (morning && hour === TWELVE) hour = 0;
  return day
    .hour(hour)
    .minute(Number(minute ?? 0))
    .toDate();
}

export function isSameDate(a: Maybe<DateInput>, b: Maybe<DateInput>): boolean {
  return !!a && !!b && dayjs(a).valueOf() === dayjs(b).valueOf();
}
