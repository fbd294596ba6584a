import { ChangeDetectionStrategy, Component, inject, Input, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { FrequencyType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { EventEditVm } from '../../records/event-edit-vm';
import { OccurrenceIndex, type RepeatSpan, WEEK_DAYS, type WeekDay } from '../../records/repeat-rule';
import type { EditedEvent } from '../edited-event';
import type { EventTimes } from '../event-times';

const { Daily, Weekly, Every2Weeks, Monthly } = FrequencyType;
const { First, Second, Third, Fourth, Last } = OccurrenceIndex;

/** A repeat lasts at least one turn. */
const LEAST_DAYS: Partial<Record<FrequencyType, number>> = { [Weekly]: 6, [Every2Weeks]: 13, [Monthly]: 30 };

/** How an event repeats, and until when. The kind goes straight into the record, the rest when it is saved. */
@Component({
  selector: 'pn-manage-event-repeats',
  imports: [DatePickerComponent, FormsModule, MatCheckbox, SelectComponent, TranslatePipe],
  templateUrl: './manage-event-repeats.component.html',
  styleUrl: './section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageEventRepeatsComponent implements OnInit {
  @Input({ required: true }) eventVm!: EditedEvent;
  @Input({ required: true }) datesTimes!: EventTimes;
  /** Only the end date can be changed. */
  @Input() isChangeDisabled = false;
  @Input() isSaveTried = false;

  readonly model = {
    /** In the order in which they were ticked. */
    selectedDays: [] as WeekDay[],
    monthDayOccurrenceIndex: First as OccurrenceIndex,
    selectedDay: 'Sunday' as WeekDay,
    hasEndDate: false,
    recurrenceEndDate: null as Date | null,
    minRecurrenceEndDate: null as Date | null,
  };

  private readonly translate = inject(TranslateService);
  protected readonly recurrenceTypes = this.translate.recurrenceTypes;
  protected readonly weekDaysData = WEEK_DAYS.map((Key) => ({
    Key,
    Value: this.translate.instant(`weekDays.${Key.toLowerCase()}`),
  }));
  protected readonly monthDaysIndexData = [First, Second, Third, Fourth, Last].map((Key) => ({
    Key,
    Value: this.translate.instant(`dayIndex.${OccurrenceIndex[Key].toLowerCase()}`),
  }));

  get isWeeklyEvent(): boolean {
    return this.eventVm.FrequencyType === Weekly || this.eventVm.FrequencyType === Every2Weeks;
  }

  get isMonthlyEvent(): boolean {
    return this.eventVm.FrequencyType === Monthly;
  }

  get areDaysMissing(): boolean {
    return this.isWeeklyEvent && !this.model.selectedDays.length;
  }

  get isEndDateMissing(): boolean {
    return this.model.hasEndDate && !this.model.recurrenceEndDate;
  }

  ngOnInit(): void {
    if (this.eventVm.IsRecurrence) this.bindRecurrenceControls();
  }

  isValid(): boolean {
    return !this.areDaysMissing && !this.isEndDateMissing;
  }

  onSelectedDaysChanged(isTicked: boolean, day: WeekDay): void {
    const others = this.model.selectedDays.filter((one) => one !== day);
    this.model.selectedDays = isTicked ? [...others, day] : others;
  }

  /** The start day (by so many days), the kind or the end date's box has changed. An end that the start has passed goes along. */
  refreshEventEndDate(day = this.datesTimes.start.date, days = 0): void {
    const { model } = this;
    if (!model.hasEndDate) model.recurrenceEndDate = null;
    if (!day) return;
    const earliest = (model.minRecurrenceEndDate = this.earliestEnd(day));
    if (!model.recurrenceEndDate || model.recurrenceEndDate >= earliest) return;
    const moved = dayjs(model.recurrenceEndDate).add(days, 'day').toDate();
    model.recurrenceEndDate = moved > earliest ? moved : earliest;
  }

  recurrenceTypeChanged(): void {
    this.refreshEventEndDate();
    if (this.model.hasEndDate) this.model.recurrenceEndDate ??= this.model.minRecurrenceEndDate;
  }

  /** Writes the part of the chosen kind and leaves the others as they came. */
  setRecurrentEventProperties(record: EventEditVm): void {
    const { selectedDays, monthDayOccurrenceIndex, selectedDay, recurrenceEndDate: end } = this.model;
    const kind = this.eventVm.FrequencyType;
    const span: RepeatSpan = { StartDateTime: record.StartDate, ...(end && { EndDateTime: dayjs(end).format('YYYY-MM-DD') }) };
    if (!record.IsRecurrence) return;
    if (kind === Daily) record.DailyRecurrentEvent = { ...span, DaysInterval: 1 };
    if (this.isWeeklyEvent)
      record.WeeklyRecurrentEvent = { ...span, WeeksInterval: kind === Every2Weeks ? 2 : 1, SelectedDays: selectedDays };
    if (this.isMonthlyEvent)
      record.MonthlyRecurrentEvent = {
        ...span,
        MonthInterval: 1,
        DatePartOne: monthDayOccurrenceIndex,
        DatePartTwo: selectedDay,
      };
  }

  private bindRecurrenceControls(): void {
    const { model } = this;
    const { DailyRecurrentEvent: daily, WeeklyRecurrentEvent: weekly, MonthlyRecurrentEvent: monthly, StartDate } = this.eventVm;
    if (this.isWeeklyEvent && weekly) model.selectedDays = weekly.SelectedDays;
    if (this.isMonthlyEvent && monthly) {
      model.monthDayOccurrenceIndex = monthly.DatePartOne;
      model.selectedDay = monthly.DatePartTwo;
    }
    const storedEnd = (this.isWeeklyEvent ? weekly : this.isMonthlyEvent ? monthly : daily)?.EndDateTime;
    const end = storedEnd ? dayjs(storedEnd).startOf('day').toDate() : null;
    const earliest = this.earliestEnd(StartDate);
    model.hasEndDate = !!end;
    model.recurrenceEndDate = end;
    // A stored end that lies earlier than the picker would allow stays as it is.
    model.minRecurrenceEndDate = end && end < earliest ? end : earliest;
  }

  private earliestEnd(start: Date): Date {
    return dayjs(start)
      .startOf('day')
      .add(LEAST_DAYS[this.eventVm.FrequencyType] ?? 0, 'day')
      .toDate();
  }
}
