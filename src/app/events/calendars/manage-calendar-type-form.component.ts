import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, switchMap } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import { ColorPaletteComponent } from '@app/shared/color-palette/color-palette.component';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { storeCalendarFilter, storedCalendarFilter } from '../calendar/calendar-filter';
import { CalendarService } from '../records/calendar.service';
import type { CalendarRequest, CalendarVm } from '../records/calendar-vm';

const NEW_CALENDAR = { tempName: '', color: '#0B8043' };

/** The name and the colour of one calendar. */
@Component({
  selector: 'manage-calendar-type-form',
  imports: [ColorPaletteComponent, FormsModule, MatFormFieldModule, MatInput, TranslatePipe],
  template: `<form #form="ngForm" class="d-flex flex-wrap align-items-start gap-2" (ngSubmit)="onSubmit(form)">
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
          (input)="isNameExist = false"
        />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <color-picker name="color" heading="calendar.color" [(ngModel)]="model.color" />
      <button type="submit" class="btn btn-primary" [disabled]="requests.isSaving">
        {{ (calender ? 'common.save' : 'common.add') | translate }}
      </button>
      @if (calender) {
        <button type="button" class="btn btn-link" (click)="onCancelEdit.emit()">{{ 'common.cancel' | translate }}</button>
      }
    </form>
    @if (isNameExist) {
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
  protected isNameExist = false;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly news = inject(EventEmitterService).listeners.calendars;
  private readonly service = inject(CalendarService);
  private readonly storage = inject(Globals).localStorage;

  ngOnInit(): void {
    if (this.calender) this.model = { tempName: this.calender.Name, color: this.calender.Color };
  }

  protected onSubmit(form: NgForm): void {
    this.isNameExist = false;
    if (form.invalid) return;
    const { Id, IsSystem } = this.calender ?? {};
    const { tempName, color } = this.model;
    const sent: CalendarRequest = { Id, IsSystem, Name: tempName.trim(), Color: color, Url: '', LimitDays: 0, ScrambledId: '' };
    const saving = this.service.isCalendarNameExist(sent).pipe(
      switchMap((isTaken) => {
        this.isNameExist = isTaken;
        if (isTaken) return EMPTY;
        return Id ? this.service.updateCalendar(sent) : this.service.createCalendar(sent);
      }),
    );
    this.requests.save(saving, ({ ResultData: list }) => {
      if (Id) this.news.updated.emit(sent);
      else this.added(list.find(({ Name }) => Name === sent.Name));
      this.onSubmission.emit(list);
      if (!Id) form.resetForm(NEW_CALENDAR);
    });
  }

  /** A new calendar shows on the calendar page at once. */
  private added(calendar?: CalendarVm): void {
    if (!calendar) return;
    const shown = storedCalendarFilter(this.storage);
    if (shown) storeCalendarFilter(this.storage, [...shown, calendar.Id]);
    this.news.added.emit(calendar);
  }
}
