import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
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
import type { RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import { ColorPaletteComponent } from '@app/shared/color-palette/color-palette.component';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { type EntryForm, EntryRowsComponent } from '@app/shared/requests/entry-rows.component';
import { unlessTaken } from '@app/shared/requests/refusal';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { storeCalendarFilter, storedCalendarFilter } from '../calendar/calendar-filter';
import { CalendarService } from '../records/calendar.service';
import type { CalendarRequest, CalendarVm } from '../records/calendar-vm';

const NEW_CALENDAR = { tempName: '', color: '#0B8043' };

/** The name and the colour of one calendar. */
@Component({
  selector: 'manage-calendar-type-form',
  imports: [ColorPaletteComponent, EntryRowsComponent, FormsModule, MatFormFieldModule, MatInput, TranslatePipe],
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
          (input)="errors = []"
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
    @for (error of errors; track error) {
      <p class="text-red mt-1 mb-0" role="alert">{{ error }}</p>
    }
    <pn-entry-rows [form]="next" />`,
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
  protected errors: string[] = [];
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly news = inject(EventEmitterService).listeners.calendars;
  private readonly service = inject(CalendarService);
  private readonly storage = inject(Globals).localStorage;
  private readonly form = viewChild.required(NgForm);
  protected readonly next: EntryForm<typeof NEW_CALENDAR> = {
    isBegun: () => !!this.model.tempName,
    show: (calendar) => this.form().resetForm(calendar ?? NEW_CALENDAR),
  };
  private readonly rows = viewChild.required<EntryRowsComponent<typeof NEW_CALENDAR>>(EntryRowsComponent);

  ngOnInit(): void {
    if (this.calender) this.model = { tempName: this.calender.Name, color: this.calender.Color };
  }

  protected onSubmit(): void {
    if (this.rows().isFormEmptied) return this.form().resetForm(NEW_CALENDAR);
    if (this.form().invalid) return;
    const { Id, IsSystem } = this.calender ?? {};
    const { tempName, color } = this.model;
    const sent: CalendarRequest = { Id, IsSystem, Name: tempName.trim(), Color: color, Url: '', LimitDays: 0, ScrambledId: '' };
    const send = (options?: RequestOptions) =>
      unlessTaken(
        this.calender ? this.update(this.calender, sent) : this.service.createCalendar(sent, options),
        this.service.isCalendarNameExist(sent),
      );
    const accepted = ({ ResultData: list }: JsonActionResult<CalendarVm[]>) => {
      if (Id) this.news.updated.emit(sent);
      else this.added(list.find(({ Name }) => Name === sent.Name));
      this.onSubmission.emit(list);
    };
    if (Id) this.requests.save(send(), accepted, { fieldErrors: (errors) => (this.errors = errors) });
    else this.rows().add({ name: sent.Name, entry: { ...this.model }, send, accepted });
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
