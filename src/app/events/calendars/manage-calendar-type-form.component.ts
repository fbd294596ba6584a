import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  viewChild,
} from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import { ColorPaletteComponent } from '@app/shared/color-palette/color-palette.component';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { EntrySeries } from '@app/shared/requests/entry-series';
import { type NewName, unlessTaken } from '@app/shared/requests/new-name';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { storeCalendarFilter, storedCalendarFilter } from '../calendar/calendar-filter';
import { CalendarService } from '../records/calendar.service';
import type { CalendarRequest, CalendarVm } from '../records/calendar-vm';

type NewCalendar = NewName & typeof NEW_CALENDAR;

const NEW_CALENDAR = { tempName: '', color: '#0B8043' };

/** The name and the colour of one calendar. */
@Component({
  selector: 'manage-calendar-type-form',
  imports: [ColorPaletteComponent, FormsModule, MatFormFieldModule, MatInput, TranslatePipe],
  template: `<form class="d-flex flex-wrap align-items-start gap-2" (ngSubmit)="onSubmit()">
      <mat-form-field subscriptSizing="dynamic">
        <input
          matInput
          required
          name="tempName"
          pattern=".*\\S.*"
          maxlength="100"
          autocomplete="off"
          [placeholder]="'common.nameOfThing' | translate"
          [attr.aria-label]="'common.nameOfThing' | translate"
          [(ngModel)]="model.tempName"
          (input)="shown = undefined"
        />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <color-picker name="color" heading="calendar.color" [(ngModel)]="model.color" />
      <button type="submit" class="btn btn-primary" [disabled]="calender && requests.isSaving">
        {{ (calender ? 'common.save' : 'common.add') | translate }}
      </button>
      @if (calender) {
        <button type="button" class="btn btn-link" (click)="onCancelEdit.emit()">{{ 'common.cancel' | translate }}</button>
      }
    </form>
    @if (shown?.isTaken) {
      <p class="text-red mt-1 mb-0" role="alert">{{ 'calendar.nameIsExist' | translate }}</p>
    }`,
  styles: `
    :host {
      display: block;
    }

    mat-form-field {
      flex: 1 1 12rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageCalendarTypeFormComponent implements OnInit {
  /** None for a new calendar. */
  @Input() calender?: CalendarVm;
  /** All calendars as they are after the save. */
  @Output() readonly onSubmission = new EventEmitter<CalendarVm[]>();
  @Output() readonly onCancelEdit = new EventEmitter<void>();

  protected model = { ...NEW_CALENDAR };
  protected shown?: NewName;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly news = inject(EventEmitterService).listeners.calendars;
  private readonly service = inject(CalendarService);
  private readonly storage = inject(Globals).localStorage;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly form = viewChild.required(NgForm);
  private readonly series = new EntrySeries<NewCalendar>(this.requests, {
    element: () => this.element,
    isBegun: () => !!this.model.tempName,
    show: (entry) => {
      this.form().resetForm(entry ?? NEW_CALENDAR);
      this.shown = entry ?? undefined;
    },
  });

  ngOnInit(): void {
    if (this.calender) this.model = { tempName: this.calender.Name, color: this.calender.Color };
  }

  protected onSubmit(): void {
    if (this.series.hasJustSent) return this.form().resetForm(NEW_CALENDAR);
    if (this.form().invalid) return;
    const { Id, IsSystem } = this.calender ?? {};
    const { tempName, color } = this.model;
    const sent: CalendarRequest = { Id, IsSystem, Name: tempName.trim(), Color: color, Url: '', LimitDays: 0, ScrambledId: '' };
    const entry: NewCalendar = { ...this.model, Name: sent.Name };
    const storing = this.calender ? this.update(this.calender, sent) : this.service.createCalendar(sent);
    const request = unlessTaken(entry, storing, this.service.isCalendarNameExist(sent));
    const saved = ({ ResultData: list }: JsonActionResult<CalendarVm[]>) => {
      if (Id) this.news.updated.emit(sent);
      else this.added(list.find(({ Name }) => Name === sent.Name));
      this.onSubmission.emit(list);
    };
    this.shown = entry;
    if (Id) this.requests.save(request, saved);
    else this.series.send(entry, request, saved);
  }

  /** With the day limit and the public id that it has now. */
  private update(calendar: CalendarVm, { Name, Color }: CalendarRequest): Observable<JsonActionResult<CalendarVm[]>> {
    const typed = { ...calendar, Name, Color };
    return this.service.listCalendars(true).pipe(
      map((list) => list.find(({ Id }) => Id === calendar.Id) ?? typed),
      switchMap((stored) => this.service.updateCalendar(withOwnChanges(calendar, typed, stored))),
    );
  }

  /** A new calendar shows on the calendar page at once. */
  private added(calendar?: CalendarVm): void {
    if (!calendar) return;
    const shown = storedCalendarFilter(this.storage);
    if (shown) storeCalendarFilter(this.storage, [...shown, calendar.Id]);
    this.news.added.emit(calendar);
  }
}
