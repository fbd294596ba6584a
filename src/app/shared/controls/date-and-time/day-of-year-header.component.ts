import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DateAdapter } from '@angular/material/core';
import { MatCalendarHeader } from '@angular/material/datepicker';
import { IconComponent } from '../../icon/icon.component';

/** Over the days stands their month alone, which leads back to the months; those need no heading. */
@Component({
  selector: 'pn-day-of-year-header',
  imports: [IconComponent, MatButton],
  template: `@if (calendar.currentView === 'month') {
    <button matButton type="button" class="m-2" (click)="calendar.currentView = 'year'">
      <pn-icon class="flip-rtl" icon="angle-left" /> {{ month }}
    </button>
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DayOfYearHeaderComponent extends MatCalendarHeader<Date> {
  private readonly adapter = inject<DateAdapter<Date>>(DateAdapter);

  get month(): string {
    return this.adapter.getMonthNames('long')[this.calendar.activeDate.getMonth()];
  }
}
