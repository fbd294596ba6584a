import dayjs from 'dayjs';
import { Dates } from '@app/core/constants/formats';

/** When a message goes out: at once, or at a full hour still to come. */
export class Schedule {
  isOn = false;
  readonly openedOn = new Date();
  /** From 23:00 on, the next full hour lies in tomorrow, and so does the first day offered. */
  readonly earliest = dayjs(this.openedOn).startOf('hour').add(1, 'hour').toDate();
  day: Date | null = dayjs(this.earliest).startOf('day').toDate();
  /** Only its hour counts. */
  time: Date | null = this.earliest;

  /** The first day offers only the hours still to come. */
  get minTime(): Date | null {
    return this.day && dayjs(this.day).isAfter(this.earliest, 'day') ? null : this.earliest;
  }

  /** As the service takes it: the local hour, or for a message that goes at once the day alone. */
  get text(): string {
    return this.isOn ? this.moment.format(`${Dates.dbDateFormat}[T]HH:mm`) : dayjs(this.openedOn).format(Dates.dbDateFormat);
  }

  get isPast(): boolean {
    return !!this.day && !!this.time && !this.moment.isAfter(new Date());
  }

  get isValid(): boolean {
    return !this.isOn || (!!this.day && !!this.time && !this.isPast);
  }

  private get moment(): dayjs.Dayjs {
    return dayjs(this.day)
      .startOf('day')
      .hour(this.time?.getHours() ?? 0);
  }
}
