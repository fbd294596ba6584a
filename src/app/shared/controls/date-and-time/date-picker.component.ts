import { CdkTrapFocus } from '@angular/cdk/a11y';
import { OverlayModule } from '@angular/cdk/overlay';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  Input,
  SimpleChanges,
  viewChild,
} from '@angular/core';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { readDateText, type YearMeant } from '@app/core/formats/date-pattern';
import { isLoaded } from '@app/core/start/until-loaded';
import { controlImports } from '../control-imports';
import type { DateView } from './calendar.component';
// A line of its own: with the type beside it the calendar would come with the box.
import { CalendarComponent } from './calendar.component';
import { MomentControl } from './moment-control';

const UNSET_FORMAT = 'dd/MM/yyyy';

/** A date in the church's format, typed or picked from a calendar; also a month, a year, or a day of every year. */
@Component({
  selector: 'pn-datePicker',
  imports: [...controlImports, CalendarComponent, CdkTrapFocus, OverlayModule],
  templateUrl: './date-picker.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DatePickerComponent extends MomentControl {
  @Input() placeholder?: string;
  @Input() format?: string;
  @Input() dateView?: DateView;
  @Input({ transform: booleanAttribute }) removeYearView = false;
  /** By a day that is typed without a year. */
  @Input() yearMeant?: YearMeant;
  isOpen = false;
  /** Stays when the screen has none to give any more. */
  earliest: Date | null = null;

  protected readonly hasCalendar = isLoaded(() => Promise.all([import('./calendar.component'), import('@angular/cdk/a11y')]));
  private readonly formats = inject(DateFormatService);
  private readonly opener = viewChild.required<unknown, ElementRef<HTMLElement>>('opener', { read: ElementRef });

  get pattern(): string {
    return this.format || this.formats.dateStringFormat || UNSET_FORMAT;
  }

  /** A phone then offers its digits: the marks between them may be left out. */
  get isTypedInDigits(): boolean {
    return !/M{3}|d{3}|E/.test(this.pattern);
  }

  get latest(): Date | null {
    return this.dateOf(this.max);
  }

  override ngOnChanges(changes: SimpleChanges): void {
    const isLimited = changes['min'] && this.min;
    if (isLimited) this.earliest = this.formats.getDateOnly(this.min!);
    super.ngOnChanges(changes);
    // The screen is being drawn: it learns of the moved value right after.
    if (isLimited && this.value && this.earliest && this.value < this.earliest)
      void Promise.resolve().then(() => this.moveTo(this.earliest));
  }

  /** As if it had been typed. */
  pick(date: Date): void {
    this.choose(date);
    this.box.markAsDirty();
    this.host.dispatchEvent(new Event('change'));
    this.isOpen = false;
  }

  closed(): void {
    this.isOpen = false;
    this.opener().nativeElement.focus();
  }

  protected read(text: string): Date | null {
    return readDateText(text, this.pattern, this.formats.culture, this.yearMeant);
  }

  protected write(date: Date): string {
    return this.formats.getFormat(date, this.pattern, true);
  }

  protected get limits() {
    return [this.earliest, this.latest] as const;
  }

  protected isInRange(date: Date): boolean {
    return (!this.earliest || date >= this.earliest) && (!this.latest || date <= this.latest);
  }

  protected get unreadable() {
    return { key: 'validationsMsg.noDate', values: { pattern: this.pattern.toUpperCase() } };
  }

  protected handOn(date: Date | null): void {
    this.updateFormControl(date);
    this.pnModelChange.emit(date);
    this.valueChange.emit(date);
  }
}
