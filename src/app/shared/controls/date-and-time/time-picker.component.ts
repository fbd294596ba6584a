import { ChangeDetectionStrategy, Component, inject, Input, viewChildren } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatOption } from '@angular/material/core';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { readDateText } from '@app/core/formats/date-pattern';
import { controlImports } from '../control-imports';
import { MomentControl } from './moment-control';

const USUAL_INTERVAL = 30;
const MINUTES_OF_DAY = 24 * 60;

/** Shows how times are written here. */
const EXAMPLE = new Date(0, 0, 1, 19, 30);

const minutesOf = (date: Date) => date.getHours() * 60 + date.getMinutes();

/** A time of day in the church's time format, typed or chosen from a list. */
@Component({
  selector: 'pn-timePicker',
  imports: [...controlImports, MatAutocompleteModule],
  templateUrl: './time-picker.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TimePickerComponent extends MomentControl {
  /** The minutes between the times of the list. */
  @Input() interval?: number | null;
  times: string[] = [];
  private readonly formats = inject(DateFormatService);
  private readonly options = viewChildren(MatOption);

  /** Made when the box is entered: the limits may have moved since. */
  fillList(): void {
    const first = this.earliest;
    const count = Math.floor((this.latest - first) / this.step) + 1;
    this.times = Array.from({ length: Math.max(count, 0) }, (_, at) => this.write(new Date(0, 0, 1, 0, first + at * this.step)));
  }

  showChosen(): void {
    const chosen = this.options().find(({ value }) => value === this.box.value);
    chosen?._getHostElement().scrollIntoView({ block: 'center' });
  }

  /** As if it had been typed. */
  protected take(box: HTMLElement): void {
    box.dispatchEvent(new Event('change'));
  }

  /** Another time of the same day, so that a start and its end stay comparable. */
  protected read(text: string): Date | null {
    const time = readDateText(text, this.formats.timeFormat);
    const day = this.value ?? this.dateOf(this.min);
    return time && day ? new Date(day.getFullYear(), day.getMonth(), day.getDate(), time.getHours(), time.getMinutes()) : time;
  }

  protected write(date: Date): string {
    return this.formats.getTimeFormat(date);
  }

  protected get limits() {
    return [this.dateOf(this.min), this.dateOf(this.max)] as const;
  }

  protected get unreadable() {
    return { key: 'validationsMsg.noTime', values: { example: this.write(EXAMPLE) } };
  }

  protected isInRange(date: Date): boolean {
    return minutesOf(date) >= this.earliest && minutesOf(date) <= this.latest;
  }

  /** The form follows last: a screen that reads it while it is told of the change finds the former time. */
  protected handOn(time: Date | null): void {
    this.pnModelChange.emit(time);
    this.valueChange.emit(time);
    this.updateFormControl(time);
  }

  private get step(): number {
    return this.interval || USUAL_INTERVAL;
  }

  private get earliest(): number {
    const min = this.dateOf(this.min);
    return min ? minutesOf(min) : 0;
  }

  private get latest(): number {
    const max = this.dateOf(this.max);
    return max ? minutesOf(max) : MINUTES_OF_DAY - 1;
  }
}
