import { ChangeDetectionStrategy, Component, inject, Input, OnChanges } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { OccurrenceCardVm } from '../occurrence-card-vm';
import { clockTime } from './clock-time';

export type OccurrenceTimes = Pick<OccurrenceCardVm, 'Date' | 'EndDate' | 'StartTimeString' | 'EndTimeString'> & {
  IsAllDayEvent?: boolean;
};

export interface DatePart {
  /** A translation key, or empty. */
  title: string;
  dayName: string;
  dayNumber: string;
  month: string;
  year: string;
  /** Weekday, day and month as the language joins them. */
  dayText: string;
  /** `text` is the range as one line, or the words for all day. */
  time: { start: string; end: string; text: string };
}

/** When an occurrence takes place. A parent that puts content inside draws `model` its own way. */
@Component({
  selector: 'pn-event-date-time',
  imports: [TranslatePipe],
  template: `<ng-content>
    @for (part of [model.start, model.end]; track $index) {
      @if (part) {
        <div class="block" [class.one-day]="!model.isMultiDay">
          <span>
            @if (part.title) {
              <span class="title">{{ part.title | translate }}&nbsp;</span>
            }
            {{ part.dayText }}
          </span>
          @if (!model.isAllDay) {
            <span class="time">{{ part.time.text }}</span>
          }
        </div>
      }
    }
  </ng-content>`,
  styles: `
    :host {
      display: block;
    }
    .block {
      display: flex;
      flex-wrap: wrap;
      column-gap: calc(2 * var(--space-2) + 1px);
      overflow-x: clip;
    }
    /* A line stands before each part; where it begins a row it lies outside and isn't seen. */
    .block > span {
      margin-inline-start: calc(-1 * var(--space-2) - 1px);
      padding-inline-start: var(--space-2);
      border-inline-start: 1px solid var(--line-strong);
    }
    .title {
      color: var(--text-soft);
    }
    @media (width < 768px) {
      .one-day > .time {
        flex-basis: 100%;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventDateTimeComponent implements OnChanges {
  @Input() event?: OccurrenceTimes | null;
  /** Weekday, day, month and year, in this order and with blanks between them. */
  @Input() format = 'ddd dd MMM yyyy';
  /** The titles of the two blocks of an occurrence over several days. */
  @Input() label = { from: 'common.from', to: 'common.to' };
  model: { isAllDay: boolean; isMultiDay: boolean; start?: DatePart; end?: DatePart } = { isAllDay: false, isMultiDay: false };

  private readonly formats = inject(DateFormatService);
  private readonly translate = inject(TranslateService);

  ngOnChanges(): void {
    const { event, label } = this;
    if (!event?.Date) return;
    const [first, last] = [event.Date, event.EndDate || event.Date].map((date) => date.slice(0, 10));
    const isMultiDay = first !== last;
    this.model = {
      isAllDay: !!event.IsAllDayEvent,
      isMultiDay,
      start: this.part(isMultiDay ? label.from : '', first, event.StartTimeString, isMultiDay ? '' : event.EndTimeString),
      end: isMultiDay ? this.part(label.to, last, '', event.EndTimeString) : undefined,
    };
  }

  private part(title: string, day: string, startTime: string, endTime: string): DatePart {
    const write = (time: string, pattern: string) => this.formats.getFormat(new Date(`${day}T${clockTime(time)}`), pattern, true);
    // Piece by piece, since a month's name may hold a blank.
    const [dayName, dayNumber, month, year] = this.format.split(' ').map((pattern) => write('', pattern));
    const dayText = write('', this.format.replace(/ y+$/, ''));
    const [start, end] = [startTime, endTime].map((time) =>
      time ? write(time, this.formats.timeFormat).replace(':00', '') : '',
    );
    const text = this.event?.IsAllDayEvent
      ? this.translate.instant('schedulePage.allDayEvent')
      : [start, end].filter(Boolean).join(` ${this.translate.instant('common.untilTime')} `);
    return { title, dayName, dayNumber, month, year, dayText, time: { start, end, text } };
  }
}
