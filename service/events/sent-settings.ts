import type { EventSession } from '@app/events/records/event-edit-vm';
import { Call } from '../framework/call';
import { holdsAttachments, sentAttachment } from '../shared/attachments';
import { dayOf, schedulesOf } from './occurrences';
import { ChurchEvent, OccurrenceSettings } from './records';
import { refuse } from './refusals';
import { eventsFor, staffSees } from './scope';
import { SentEvent } from './sent-event';

const [FIRST_DAY, LAST_DAY] = ['1900-01-01', '2999-12-31'];

holdsAttachments((call, { Id }) =>
  eventsFor(call, staffSees).some((event) =>
    [event, ...schedulesOf(call.store, event.Id).map(({ Changes }) => Changes)].some(({ Photo }) => Photo?.AttachmentId === Id),
  ),
);

/** Numbers an event's sessions and ticket types. */
export class PartIds {
  constructor(public last: number) {}

  /** A part keeps its id only when that is one of the stored parts', and only once; a copy sends another event's ids. */
  assign<Part extends { Id: number }>(sent: Part[], stored: readonly { Id: number }[] = []): Part[] {
    const free = new Set(stored.map(({ Id }) => Id));
    return sent.map((part) => (free.delete(part.Id) ? part : { ...part, Id: ++this.last }));
  }
}

/** What an event and a single occurrence both can change, checked. */
export function sentSettings(
  call: Call,
  sent: SentEvent,
  { IsAllDay, IsBookingEnabled }: Pick<ChurchEvent, 'IsAllDay' | 'IsBookingEnabled'>,
  partIds: PartIds,
  stored?: Readonly<OccurrenceSettings>,
): OccurrenceSettings {
  const { StartDate: StartsOn, EndTime: EndsOn, EventPhotoAttachment: sentPhoto } = sent;
  if (!sent.Name) refuse('noTitle');
  if (!StartsOn || !EndsOn || StartsOn < FIRST_DAY || EndsOn > LAST_DAY) refuse('noTimes');
  if (IsAllDay ? dayOf(EndsOn) < dayOf(StartsOn) : EndsOn <= StartsOn) refuse('endBeforeStart');
  const hasCancelLimit = IsBookingEnabled && sent.IsCancelDisabled;
  if (hasCancelLimit && !sent.CancelLimitPeriod) refuse('noCancelHours');
  const photo = sentAttachment(call, sentPhoto.AttachmentId);
  return {
    Name: sent.Name,
    StartsOn,
    EndsOn,
    Description: sent.Description,
    Photo: photo ? { AttachmentId: photo.Id, FileName: photo.FileName, Path: photo.Path, AltText: sentPhoto.AltText } : null,
    MaxSeats: IsBookingEnabled ? sent.MaxSeats : null,
    CancelLimitHours: hasCancelLimit ? sent.CancelLimitPeriod : null,
    IsAnonymousBookingAllowed: IsBookingEnabled && sent.IsAnonymousBookingAllowed,
    IsSelfCheckInEnabled: sent.IsSelfCheckInEnabled,
    IsQRRequiredForSelfCheckIn: sent.IsSelfCheckInEnabled && sent.IsQRRequiredForSelfCheckIn,
    Sessions: partIds.assign(sentSessions(call, sent, stored?.Sessions ?? []), stored?.Sessions),
  };
}

/** A speaker whom the caller can't reach stays as a name alone. */
function sentSessions(call: Call, { Sessions }: SentEvent, stored: EventSession[]): EventSession[] {
  const isKnown = (id: number) => stored.some(({ MemberId }) => MemberId === id) || call.findPerson(id);
  return Sessions.map(({ StartDateTime, EndDateTime, MemberId, ...session }) => {
    if (!session.Subject || !StartDateTime || !EndDateTime || EndDateTime < StartDateTime) refuse('badSession');
    if (StartDateTime < FIRST_DAY || EndDateTime > LAST_DAY) refuse('badSession');
    return { ...session, StartDateTime, EndDateTime, MemberId: isKnown(MemberId) ? MemberId : null };
  }).sort((a, b) => a.StartDateTime.localeCompare(b.StartDateTime));
}
