import { AfterViewInit, ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DateAdapter, MAT_DATE_FORMATS, MAT_NATIVE_DATE_FORMATS } from '@angular/material/core';
import { MatCalendar, MatCalendarHeader, MatCalendarView, MatDatepickerIntl } from '@angular/material/datepicker';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ChurchDateAdapter } from './church-date.adapter';
import { DayOfYearHeaderComponent } from './day-of-year-header.component';

/** What is picked: a day of a month, a month of a year, or a year. */
export type DateView = 'month' | 'year' | 'decade';

const VIEWS: Readonly<Record<DateView, MatCalendarView>> = { month: 'month', year: 'year', decade: 'multi-year' };

/** The calendar that a date picker opens, with today at its foot. */
@Component({
  selector: 'pn-calendar',
  imports: [MatButton, MatCalendar, TranslatePipe],
  templateUrl: './calendar.component.html',
  styleUrl: './calendar.component.scss',
  host: { '[class.without-year]': 'withoutYear' },
  providers: [
    { provide: DateAdapter, useClass: ChurchDateAdapter },
    { provide: MAT_DATE_FORMATS, useValue: MAT_NATIVE_DATE_FORMATS },
    { provide: MatDatepickerIntl, useFactory: translatedLabels },
  ],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CalendarComponent implements AfterViewInit {
  @Input() value: Date | null = null;
  @Input() min: Date | null = null;
  @Input() max: Date | null = null;
  @Input() view: DateView = 'month';
  /** The day recurs every year: first its month is picked, then the day. */
  @Input() withoutYear = false;
  /** Writes today at the foot. */
  @Input() format?: string;
  @Output() readonly picked = new EventEmitter<Date>();

  private readonly formats = inject(DateFormatService);
  private readonly calendar = viewChild.required<MatCalendar<Date>>(MatCalendar);

  get today(): Date {
    return this.formats.getDateOnly(new Date())!;
  }

  get todayText(): string {
    return this.formats.getFormat(this.today, this.withoutYear ? 'd MMMM' : this.format, true);
  }

  get isTodayInRange(): boolean {
    return (!this.min || this.min <= this.today) && (!this.max || this.today <= this.max);
  }

  get header() {
    return this.withoutYear ? DayOfYearHeaderComponent : MatCalendarHeader;
  }

  get startView(): MatCalendarView {
    return this.withoutYear ? 'year' : VIEWS[this.view];
  }

  ngAfterViewInit(): void {
    this.calendar().focusActiveCell();
  }

  pick(view: DateView, date: Date | null): void {
    if (date && view === this.view) this.picked.emit(date);
  }
}

function translatedLabels(): MatDatepickerIntl {
  const translate = inject(TranslateService);
  const labels = new MatDatepickerIntl();
  labels.prevMonthLabel = labels.prevYearLabel = labels.prevMultiYearLabel = translate.instant('datePicker.previous');
  labels.nextMonthLabel = labels.nextYearLabel = labels.nextMultiYearLabel = translate.instant('datePicker.next');
  labels.switchToMultiYearViewLabel = translate.instant('datePicker.chooseYear');
  labels.switchToMonthViewLabel = translate.instant('datePicker.chooseDay');
  return labels;
}
