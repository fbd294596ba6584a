import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import type { YearMeant } from '@app/core/formats/date-pattern';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { TimePickerComponent } from '@app/shared/controls/date-and-time/time-picker.component';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { type EventTimes, isGreaterDate } from '../event-times';
import type { ManageScheduleModel } from '../manage-schedule-model';

/** When the event starts and ends. */
@Component({
  selector: 'pn-event-times',
  imports: [DatePickerComponent, FormsModule, SlideToggleComponent, TimePickerComponent, TranslatePipe],
  templateUrl: './event-times.component.html',
  styleUrl: './section.scss',
  styles: `
    .fields {
      grid-template-columns: repeat(auto-fit, minmax(9.5rem, 1fr));
    }

    @media (width < 576px) {
      .only-day {
        grid-column: 1 / -1;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventTimesComponent {
  @Input({ required: true }) model!: ManageScheduleModel;
  /** The start's new day, and by how many days it moved. */
  @Output() readonly dayChange = new EventEmitter<{ day: Date; days: number }>();

  /** Only an event that is over is moved to a day that has passed. */
  protected get yearMeant(): YearMeant {
    const { isNew, eventVm } = this.model;
    return isNew || !isGreaterDate(new Date(), eventVm.EndTime) ? 'planned' : 'either';
  }

  protected errorOf(picker: keyof ReturnType<EventTimes['errors']>): string {
    return this.model.datesTimes.errors(!!this.model.eventVm.IsAllDayEvent)[picker];
  }

  protected startDayPicked(day: Date | null): void {
    const { datesTimes } = this.model;
    if (day) this.dayChange.emit({ day, days: datesTimes.moveStart(day) });
    else datesTimes.start.date = day;
  }
}
