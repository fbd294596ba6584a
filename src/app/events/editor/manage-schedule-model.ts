import type { KeyValue } from '@app/core/data/key-value';
import type { CalendarVm } from '../records/calendar-vm';
import { type EventPageVm, MAX_DESCRIPTION_BYTES } from '../records/event-edit-vm';
import { type EditedSession, newEvent } from './edited-event';
import { EventTimes } from './event-times';

/** The state of the event editor, which its sections share. */
export class ManageScheduleModel {
  eventVm = newEvent();
  datesTimes = new EventTimes(this.eventVm.StartDate, this.eventVm.EndTime);
  /** None until the choices have come. */
  eventPageVm?: EventPageVm;
  formListWithSelectValue: KeyValue<number, string>[] = [];

  currentUrl = '';
  /** A new event or a copy. */
  isNew = false;
  isEditInstance = false;
  isEditRecurringEvent = false;
  isGroupLeader = false;
  /** The event of an occurrence that is not stored yet. */
  eventId?: number;
  /** The calendars dialog must not delete it. */
  originalCalendarId?: number;
  isLoading = true;
  /** From the first press on Save, the fields say what is wrong with them. */
  isSaveTried = false;

  isChangeRepeatsDisabled = false;
  isChangePaymentDisabled = false;
  isImageAndDescriptionOpened = false;
  isEditorExceededMaxContent = false;
  isManagersEnabled = false;
  isLocationEnabled = false;

  minSeats = 1;
  isNoLimitBooking = false;
  isSeatsPerFamily = false;
  isLimitDaysPerCalendar = false;

  /** The session whose form stands in place of the main form; one that is not in the list is a new one. */
  selectedSession: EditedSession | null = null;

  get isEditMode(): boolean {
    return !this.isNew;
  }

  get isSessionEditMode(): boolean {
    return this.eventVm.Sessions.some((session) => session === this.selectedSession);
  }

  get popupTitleKey(): string {
    if (this.selectedSession)
      return this.isSessionEditMode ? 'schedulePage.sessionModal.editSessionTitle' : 'schedulePage.sessionGrid.addNewSession';
    if (this.isNew) return 'schedulePage.eventModalTitle';
    return this.isEditInstance ? 'events.editOccurrence' : 'events.editEvent';
  }

  get selectedCalendar(): CalendarVm | undefined {
    return this.eventPageVm?.CalendarsList?.find(({ Id }) => Id === this.eventVm.CalendarId);
  }

  get isTitleMissing(): boolean {
    return this.isNew && !this.eventVm.Name?.trim();
  }

  get areSeatsMissing(): boolean {
    return !!this.eventVm.IsBookingEnabled && !this.isNoLimitBooking && this.eventVm.MaxSeats === null;
  }

  get areCancelHoursMissing(): boolean {
    const { IsBookingEnabled, IsCancelDisabled, CancelLimitPeriod } = this.eventVm;
    return !!IsBookingEnabled && !!IsCancelDisabled && !CancelLimitPeriod;
  }

  /** Without a number the limit would be saved as none. */
  get areLimitDaysMissing(): boolean {
    return this.isLimitDaysPerCalendar && !this.isEditInstance && !this.eventVm.LimitDaysPerCalendar;
  }

  /** The message of a field that must be filled in. */
  requiredKey(isMissing: boolean): string {
    return this.isSaveTried && isMissing ? 'validationsMsg.required' : '';
  }

  checkDescriptionSize(): void {
    const text = (this.isImageAndDescriptionOpened && this.eventVm.Description) || '';
    this.isEditorExceededMaxContent = new TextEncoder().encode(text).length > MAX_DESCRIPTION_BYTES;
  }

  /** The limit of days is the calendar's. It goes along without registration too: left out, it could be lifted there. */
  calendarChanged(): void {
    const calendar = this.selectedCalendar;
    if (!calendar) return;
    this.eventVm.LimitDaysPerCalendar = calendar.IsSystem ? undefined : calendar.LimitDays;
    this.isLimitDaysPerCalendar = !!this.eventVm.IsBookingEnabled && !!this.eventVm.LimitDaysPerCalendar;
  }

  registrationChanged(isOn: boolean): void {
    this.eventVm.IsBookingEnabled = isOn;
    if (isOn) return this.calendarChanged();
    this.isLimitDaysPerCalendar = false;
    this.toggleLimitDays();
  }

  toggleLimitDays(): void {
    this.eventVm.LimitDaysPerCalendar = (this.isLimitDaysPerCalendar && this.selectedCalendar?.LimitDays) || undefined;
  }
}
