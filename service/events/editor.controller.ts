import { Constants } from '@app/core/constants/constants';
import type { EventPageVm } from '@app/events/records/event-edit-vm';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { uploadPicture } from '../shared/attachments';
import { calendarChoices, groupChoices } from './choices';
import { eventForm, occurrenceForm } from './event-form';
import { formsOf, fundsOf, takesOnlinePayments } from './neighbours';
import { occurrenceCard } from './occurrence-card';
import { ensureStored, Occurrence } from './occurrences';
import { schedules } from './records';
import { refuse } from './refusals';
import { removeEvent, removeOccurrence } from './remove';
import { createEvent, updateEvent, updateOccurrence } from './save-event';
import { callerSees, eventsFor, findEvent, findOccurrence, findSchedule, staffDeletes, staffEdits, staffSees } from './scope';
import { sentEvent } from './sent-event';

const { Constructs, Permissions } = Constants.Security;

const SAVED: Text = { en: 'The event was saved.', ar: 'تم حفظ الحدث.' };
const DELETED: Text = { en: 'The event was deleted.', ar: 'تم حذف الحدث.' };
const OCCURRENCE_SAVED: Text = { en: 'The occurrence was saved.', ar: 'تم حفظ الموعد.' };
const OCCURRENCE_DELETED: Text = { en: 'The occurrence was deleted.', ar: 'تم حذف الموعد.' };

const mayRead = may(Constructs.ScheduleDates, Permissions.Read);
const mayAdd = may(Constructs.ScheduleDates, Permissions.Add);
const mayDelete = may(Constructs.ScheduleDates, Permissions.Delete);

/** A group leader may be in charge of an event without the right to edit events; the look-ups ask for the one event. */
const mayUseEditor = (call: Call) =>
  may(Constructs.ScheduleDates, Permissions.Add, Permissions.Edit)(call) || eventsFor(call, staffEdits).length > 0;

/** Makes, changes and deletes whole events. */
export const eventEditing: Controller = {
  InitEventPage: get(mayUseEditor, editorChoices),
  GetFormListForEvents: get(mayUseEditor, (call) => formsOf(call.store, call.churchService.Id)),
  // Whoever may add an event may copy one that they see.
  Edit: get(mayUseEditor, (call) =>
    eventForm(call, findEvent(call, call.read(is.record({ eventId: is.id })).eventId, mayAdd(call) ? staffSees : staffEdits)),
  ),
  Create: post(mayAdd, (call) => new Success(createEvent(call, call.read(sentEvent)).Id, { message: SAVED })),
  Update: post(mayUseEditor, (call) => {
    const sent = call.read(sentEvent);
    updateEvent(call, findEvent(call, sent.Id, staffEdits), sent);
    return new Success(sent.Id, { message: SAVED });
  }),
  Delete: post(mayDelete, (call) => {
    removeEvent(call.store, findEvent(call, call.id, staffDeletes).Id);
    return new Success(true, { message: DELETED });
  }),
  UploadImage: uploadPicture(mayUseEditor),
  UploadFile: uploadPicture(mayUseEditor),
};

/** Stores, changes and deletes single occurrences. */
export const occurrenceEditing: Controller = {
  CreateScheduleBeforeQuickAttendanceOrBooking: get(mayRead, (call) => {
    const { eventInstanceDate: day } = call.read(is.record({ eventInstanceDate: is.day }));
    const { schedule } = ensureStored(call.store, findOccurrence(call, { eventId: call.id, day }, staffSees));
    return { scheduleId: schedule.Id, scrambledScheduleId: schedule.ScrambledId };
  }),
  Edit: get(mayUseEditor, (call) => {
    const { eventInstanceDate: day, ...ids } = call.read(
      is.record({ eventId: is.id, scheduleId: is.id, eventInstanceDate: is.day }),
    );
    return occurrenceForm(call, findOccurrence(call, { ...ids, day }, staffEdits));
  }),
  Update: post(mayUseEditor, (call) => {
    const sent = call.read(sentEvent);
    updateOccurrence(
      call,
      findOccurrence(call, { scheduleId: sent.Id, eventId: sent.EventId, day: sent.DayString }, staffEdits),
      sent,
    );
    return new Success(true, { message: OCCURRENCE_SAVED });
  }),
  ToggleScheduleBooking: post(mayUseEditor, (call) => toggle(call, 'IsBookingDisabled')),
  ToggleScheduleDaysRestrictions: post(mayUseEditor, (call) => toggle(call, 'IsRestrictionRemoved')),
  DeleteSchedule: post(mayDelete, (call) => deleteOccurrence(call, findSchedule(call, call.id, staffDeletes))),
  DeleteVirtualSchedule: get(mayDelete, (call) => {
    const { eventId, instanceDate: day } = call.read(is.record({ eventId: is.id, instanceDate: is.day }));
    return deleteOccurrence(call, findOccurrence(call, { eventId, day }, staffDeletes));
  }),
  GetMeetingGroups: get(may(Constructs.Groups, Permissions.Read), groupChoices),
};

export const memberOccurrenceStoring: Controller = {
  CreateScheduleBeforeBooking: post(anyone, (call) => {
    const { eventId, scheduleDate: day } = call.readQuery(is.record({ eventId: is.id, scheduleDate: is.day }));
    return occurrenceCard(call, ensureStored(call.store, findOccurrence(call, { eventId, day }, callerSees)));
  }),
};

function editorChoices(call: Call): EventPageVm {
  const { store, churchService } = call;
  return {
    CalendarsList: calendarChoices(call).map(({ ChurchServiceId: _, ...calendar }) => ({ ...calendar, Url: '' })),
    FormsList: formsOf(store, churchService.Id),
    GroupsList: groupChoices(call),
    FundsList: fundsOf(store, churchService.Id),
    CanRequirePaymentOnRegistration: takesOnlinePayments(store, churchService.Id),
  };
}

function toggle(call: Call, flag: 'IsBookingDisabled' | 'IsRestrictionRemoved'): Success {
  const sent = call.read(is.record({ EventId: is.id, ScheduleId: is.id, Date: is.day }));
  const occurrence = findOccurrence(call, { scheduleId: sent.ScheduleId, eventId: sent.EventId, day: sent.Date }, staffEdits);
  if (!occurrence.event.IsBookingEnabled) refuse('noRegistration');
  const { schedule } = ensureStored(call.store, occurrence);
  call.store.save(schedules, { ...schedule, [flag]: !schedule[flag] });
  return new Success(null, { message: OCCURRENCE_SAVED });
}

function deleteOccurrence({ store }: Call, occurrence: Occurrence): Success {
  removeOccurrence(store, occurrence);
  return new Success(true, { message: OCCURRENCE_DELETED });
}
