import { DestroyRef, inject, Injectable } from '@angular/core';
import dayjs from 'dayjs';
import { map, type Observable, switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { createGuid } from '@app/core/base/values';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { AttendeeType, RoleType, SeatsType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ReplacedText } from '@app/shared/guards/replaced-text';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { CalendarService } from '../records/calendar.service';
import { EventService } from '../records/event.service';
import type { EventEditVm } from '../records/event-edit-vm';
import { ScheduleService } from '../records/schedule.service';
import {
  asCopy,
  asSent,
  convertSessions,
  type EditedEvent,
  type EditedSession,
  movedAlong,
  readEvent,
  USUAL_SEATS,
  writeEvent,
} from './edited-event';
import { EventTimes } from './event-times';
import { ManageScheduleModel } from './manage-schedule-model';

/** Of the event or its date, and of each session. */
const TOGETHER = [
  ['StartTime', 'EndTime', 'IsAllDayEvent'],
  ['StartDateTime', 'EndDateTime'],
];

/** Loads an event or occurrence into the editor's model, and makes the record to save from it. */
@Injectable()
export class ManageScheduleManager {
  readonly model = new ManageScheduleModel();
  readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly events = inject(EventService);
  private readonly schedules = inject(ScheduleService);
  private readonly calendars = inject(CalendarService);
  private readonly translate = inject(TranslateService);
  private readonly hub = inject(ModalCommunication);
  private readonly allowsZeroMaxSeats = inject(TenantService).allowsZeroMaxSeats;
  private readonly description = new ReplacedText();
  /** Reads the event or occurrence that is edited or copied. */
  private stored?: (displayBlockUI?: boolean) => Observable<EventEditVm | null>;

  constructor() {
    this.model.minSeats = this.allowsZeroMaxSeats ? 0 : 1;
    this.model.isGroupLeader = inject(Globals).currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
  }

  /** The number at the end of the address's path: the event that is edited or copied, or 0. */
  private get eventIdInUrl(): number {
    return Number(this.model.currentUrl.split('?')[0].split('/').at(-1)) || 0;
  }

  /** Loads what the address names. Without its record or its choices the editor is of no use, so it gives up. */
  load(giveUp: () => void, shown: (loaded: EventEditVm) => void): void {
    const { model } = this;
    const query = new URLSearchParams(model.currentUrl.split('?')[1]);
    this.initEventPage(giveUp);
    this.requests.listen(this.hub.formChangedAnnounced$, () => this.getFormListForEvents());
    if (model.isNew && !this.eventIdInUrl) return this.startNewEvent(query.get('day'));
    this.stored = (displayBlockUI) =>
      model.isEditInstance
        ? this.getInstanceData(query, displayBlockUI)
        : this.events.getEventData(this.eventIdInUrl, displayBlockUI);
    this.requests.loadRecord(this.stored(), (record) => {
      if (!record) return giveUp();
      this.setEventData(record);
      shown(asSent(record));
    });
  }

  /** What others have changed meanwhile stays: the record is read again, and gets what differs from how it was opened. */
  update(opened: EventEditVm, record: EventEditVm): Observable<JsonActionResult<unknown>> {
    const { isEditInstance, eventId: EventId } = this.model;
    // Whoever corrects an hour leaves the event on the day to which somebody else has moved it.
    const compared = (one: EventEditVm) => ({
      ...movedAlong(one, one.StartDate, opened.StartDate, isEditInstance),
      StartDate: one.StartDate.slice(0, 10),
    });
    return this.newest(opened, record).pipe(
      map((newest) => {
        const merged = withOwnChanges(compared(opened), compared(record), compared(newest), ['Id', 'MemberId'], TOGETHER);
        const StartDate = merged.StartDate + merged.StartTime.slice(10);
        return { ...movedAlong(merged, opened.StartDate, StartDate, isEditInstance), StartDate };
      }),
      switchMap((merged) =>
        isEditInstance
          ? this.schedules.updateSchedule({ ...merged, EventId, EventPayment: null, EventDonation: null })
          : this.events.updateEvent(merged.Id, merged),
      ),
    );
  }

  isCopyEvent(): boolean {
    return this.model.isNew && this.eventIdInUrl > 0;
  }

  listCalendars(): void {
    this.requests.load(this.calendars.listCalendars(true), (CalendarsList) => {
      const { model } = this;
      if (!CalendarsList || !model.eventPageVm) return;
      model.eventPageVm = { ...model.eventPageVm, CalendarsList };
      // An event may stand in a calendar to which its editor can't add others.
      if (!model.selectedCalendar && model.eventVm.CalendarId !== model.originalCalendarId) this.chooseFirstCalendar();
    });
  }

  /** The sessions go along with their event. */
  moveSessions(days: number): void {
    const { eventVm } = this.model;
    eventVm.Sessions = convertSessions(eventVm.Sessions, (moment) => dayjs(moment).add(days, 'day').toDate());
  }

  /** Of what the main form holds; the sections with forms of their own answer for themselves. */
  isFormValid(): boolean {
    const { model } = this;
    const { CalendarId, AttendeeType: attendees, SelectedGroups, IsAllDayEvent } = model.eventVm;
    model.checkDescriptionSize();
    return !(
      !CalendarId ||
      model.isTitleMissing ||
      model.areSeatsMissing ||
      model.areCancelHoursMissing ||
      model.areLimitDaysMissing ||
      model.isEditorExceededMaxContent ||
      (attendees === AttendeeType.Groups && !SelectedGroups.length) ||
      Object.values(model.datesTimes.errors(!!IsAllDayEvent)).some(Boolean)
    );
  }

  /** The record without what is switched off. The repeat rule, payment and donation are their sections' to add. */
  recordToSave(): EventEditVm {
    const { model } = this;
    const { start, savedEnd } = model.datesTimes;
    const record = writeEvent(model.eventVm, start.dateTime!, savedEnd.dateTime!);
    if (!model.isImageAndDescriptionOpened) Object.assign(record, { Description: null, EventPhotoAttachment: null });
    if (record.AttendeeType === AttendeeType.NoAttendee) {
      record.IsCheckOutEnabled = record.IsFamilyCheckinEnabled = record.IsNameTagEnabled = false;
      record.ChurchServiceMemberFieldId = 0;
    }
    if (record.AttendeeType === AttendeeType.All) record.SelectedGroups = [];
    if (!model.isManagersEnabled) record.Managers = [];
    if (!model.isLocationEnabled) record.Location = null;
    if (model.isNoLimitBooking) record.MaxSeats = null;
    if (model.isNew && record.IsBookingEnabled) record.IsBookingPerSchedules = record.IsRecurrence;
    if (model.isNew && !model.isNoLimitBooking)
      record.SeatsType = model.isSeatsPerFamily ? SeatsType.Family : SeatsType.Individual;
    return record;
  }

  newSession(): void {
    const { start, savedEnd } = this.model.datesTimes;
    if (!start.dateTime || !savedEnd.dateTime) {
      this.model.isSaveTried = true;
      return;
    }
    const span = { StartDateTime: start.dateTime, EndDateTime: savedEnd.dateTime };
    this.model.selectedSession = { Id: 0, Subject: '', MemberId: null, MemberName: '', Notes: '', ...span };
  }

  /** Puts the session's changed copy in its place, or a new one at the end. */
  addUpdateSession(session: EditedSession): void {
    const { model } = this;
    const { Sessions } = model.eventVm;
    model.eventVm.Sessions = model.isSessionEditMode
      ? Sessions.map((one) => (one === model.selectedSession ? session : one))
      : [...Sessions, { ...session, KeyNumber: createGuid() }];
    model.selectedSession = null;
  }

  deleteSession(session: EditedSession): void {
    const { eventVm } = this.model;
    eventVm.Sessions = eventVm.Sessions.filter((one) => one !== session);
  }

  private newest(opened: EventEditVm, record: EventEditVm): Observable<EventEditVm> {
    const stored = this.stored!(true).pipe(map((one) => (one ? asSent(one) : record)));
    return this.description.newest(stored, ({ Description }) => Description, opened.Description, record.Description);
  }

  private initEventPage(giveUp: () => void): void {
    const { model } = this;
    this.requests.loadRecord(this.events.initEventPage(), (choices) => {
      if (!choices) return giveUp();
      model.eventPageVm = choices;
      this.fillFormListWithSelectValue(choices.FormsList ?? []);
      if (model.eventVm.CalendarId) model.calendarChanged();
      else this.chooseFirstCalendar();
    });
  }

  private chooseFirstCalendar(): void {
    this.model.eventVm.CalendarId = this.model.eventPageVm?.CalendarsList?.[0]?.Id;
    this.model.calendarChanged();
  }

  private getFormListForEvents(): void {
    this.requests.load(this.events.getFormListForEvents(), (forms) => forms && this.fillFormListWithSelectValue(forms));
  }

  private fillFormListWithSelectValue(forms: KeyValue<number, string>[]): void {
    this.model.formListWithSelectValue = forms.length
      ? [{ Key: 0, Value: this.translate.instant('common.select') }, ...forms]
      : [];
  }

  private getInstanceData(query: URLSearchParams, displayBlockUI?: boolean): Observable<EventEditVm | null> {
    const id = Number(query.get('id')) || 0;
    if (query.get('isVirtual')?.toLowerCase() !== 'true') return this.schedules.getScheduleData(0, id, null, displayBlockUI);
    this.model.eventId = id;
    return this.schedules.getScheduleData(id, 0, query.get('instanceDate'), displayBlockUI);
  }

  private startNewEvent(day: string | null): void {
    const { model } = this;
    const { eventVm } = model;
    const start = dayjs(day).isValid() ? dayjs(day).toDate() : eventVm.StartDate;
    // Late in the evening that is after midnight, on the next day.
    const end = dayjs(start).add(model.datesTimes.timePickerInterval, 'minute').toDate();
    this.show({ ...eventVm, StartDate: start, StartTime: start, EndTime: end });
  }

  private setEventData(record: EventEditVm): void {
    const { model } = this;
    const event = model.isNew ? asCopy(readEvent(record)) : readEvent(record);
    model.isEditRecurringEvent = model.isEditMode && event.IsRecurrence;
    model.isChangeRepeatsDisabled = model.isEditRecurringEvent && !event.IsEmptyEvent;
    model.isChangePaymentDisabled = !!event.HaveExistingBookings && !event.EventPayment?.IsAllowPayment;
    model.originalCalendarId = event.CalendarId;
    model.isImageAndDescriptionOpened = !!(event.Description || event.EventPhotoAttachment?.Path);
    model.isManagersEnabled = event.Managers.length > 0;
    model.isLocationEnabled = !!event.Location?.Latitude && !!event.Location.Longitude;
    model.isLimitDaysPerCalendar = !!event.IsBookingEnabled && !!event.LimitDaysPerCalendar;
    this.setBookingData(event);
    this.show(event);
    if (model.isChangeRepeatsDisabled) model.datesTimes.maxStartDate = event.StartDate;
  }

  private setBookingData(event: EditedEvent): void {
    const { model } = this;
    const { MaxSeats, RemainingSeats } = event;
    model.isNoLimitBooking = MaxSeats == null || (MaxSeats === 0 && !this.allowsZeroMaxSeats);
    model.isSeatsPerFamily = event.SeatsType === SeatsType.Family;
    if (MaxSeats && RemainingSeats != null && RemainingSeats >= 0)
      model.minSeats = Math.max(model.minSeats, MaxSeats - RemainingSeats);
    event.MaxSeats ??= USUAL_SEATS;
  }

  private show(event: EditedEvent): void {
    const { model } = this;
    if (model.isNew && model.isGroupLeader) event.AttendeeType = AttendeeType.Groups;
    model.eventVm = event;
    model.datesTimes = new EventTimes(event.StartDate, event.EndTime);
    model.datesTimes.manageDatesTimes();
    model.calendarChanged();
    model.isLoading = false;
  }
}
