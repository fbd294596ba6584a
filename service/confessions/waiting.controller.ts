import {
  type ConfessionWaitingDto,
  type ConfessionWaitingRowDto,
  WaitingListFilter,
} from '@app/confessions/records/waiting-records';
import { Constants } from '@app/core/constants/constants';
import { ConfessionWaitingType } from '@app/core/enums/enums';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { ageOn, momentText } from '../framework/days';
import { unpaged } from '../framework/lists';
import { Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { shownPhoto } from '../shared/photo';
import { latestConfessions } from './history';
import { personDetails } from './person-details';
import { appointmentRank, dayOf, dropPastEntries, lastRank, minutesWaited, queueOf } from './queue';
import { waitingEntries, WaitingEntry } from './records';
import { tellOfEntry } from './waiting-notice';
import { DELETED, SAVED } from './words';

const { Constructs, Permissions } = Constants.Security;
const { Comming, Reservation } = ConfessionWaitingType;

const GONE: Text = { en: 'This entry is no longer on the waiting list.', ar: 'لم يعد هذا الاسم في قائمة الانتظار.' };
const NOBODY: Text = { en: 'Please choose a person or type a name.', ar: 'من فضلك اختر شخصًا أو اكتب اسمًا.' };
const NO_MOMENT: Text = { en: 'Please enter the date and time of the appointment.', ar: 'من فضلك أدخل تاريخ الموعد ووقته.' };
const PAST: Text = { en: 'This day has passed. Choose a later one.', ar: 'لقد مضى هذا اليوم. اختر يومًا لاحقًا.' };
const TWICE: Text = {
  en: 'This person is already on the waiting list of that day.',
  ar: 'هذا الشخص موجود بالفعل في قائمة انتظار ذلك اليوم.',
};
const HAS_ARRIVED: Text = { en: 'This person has already arrived.', ar: 'لقد وصل هذا الشخص بالفعل.' };
const OTHER_DAY: Text = {
  en: 'An entry moves only within the queue of its own day.',
  ar: 'يمكن تغيير الترتيب داخل قائمة اليوم نفسه فقط.',
};
const MINUTES: Text = { en: '{minutes} min', ar: '{minutes} د' };
const HOURS: Text = { en: '{hours} h {minutes} min', ar: '{hours} س {minutes} د' };

const sentEntry = is.record({
  Id: is.id,
  MemberId: is.id,
  MemberName: is.text(),
  ReservationTime: is.dateTime,
  TimePicker: is.dateTime,
  Filter: is.oneOf(ConfessionWaitingType, Comming),
} satisfies is.FieldsOf<ConfessionWaitingDto, 'ComingDate'>);
const sentView = is.record({ waitingListFilter: is.oneOf(WaitingListFilter, WaitingListFilter.All) });
const seenArrival = is.partial({ CommingDateTime: is.orNull(is.text()) });
const sentMove = is.record({ currentSeqId: is.integer(), isUp: is.flag });

const mayDo = (permission: string) => may(Constructs.WaitingList, permission);

/** Arrivals are timed by the service's clock, whatever the device sends: several devices keep one list. */
export const waitingController: Controller = {
  List: get(mayDo(Permissions.Read), (call) => {
    const isAll = call.read(sentView).waitingListFilter === WaitingListFilter.All;
    const rows = queueOf(call).map(toRow(call));
    return unpaged(rows.filter((row) => isAll || row.CommingDateTime));
  }),

  // Both picker fields hold the whole moment, since the dialog reads the day from the one that it saves the time in.
  Edit: get(mayDo(Permissions.Edit), (call): ConfessionWaitingDto => {
    const entry = queued(call, call.id);
    const moment = (entry.AppointmentOn ?? entry.ArrivedOn!).slice(0, 16);
    return {
      Id: entry.Id,
      MemberId: entry.MemberId,
      MemberName: entry.MemberId ? personDetails(call)(call.person(entry.MemberId)).Name : entry.TypedName,
      ComingDate: entry.ArrivedOn,
      ReservationTime: moment,
      TimePicker: moment,
      Filter: entry.AppointmentOn ? Reservation : Comming,
    };
  }),

  New: post(mayDo(Permissions.Add), (call) => {
    const sent = call.read(sentEntry);
    if (!sent.MemberId && !sent.MemberName) throw new Refusal(NOBODY);
    dropPastEntries(call);
    const AppointmentOn = sent.Filter === Reservation ? appointmentOf(call, sent) : null;
    const entry = call.store.add(waitingEntries, {
      ChurchServiceId: call.churchService.Id,
      MemberId: sent.MemberId ? call.person(sent.MemberId).Id : null,
      TypedName: sent.MemberId ? '' : sent.MemberName,
      Rank: AppointmentOn ? appointmentRank(call, AppointmentOn) : lastRank(call),
      AppointmentOn,
      ArrivedOn: sent.Filter === Comming ? momentText(call.now) : null,
    });
    refuseSecondEntry(call, entry);
    tellOfEntry(call, entry);
    return new Success(entry.Id, { message: SAVED });
  }),

  Update: post(mayDo(Permissions.Edit), (call) => {
    const sent = call.read(sentEntry);
    const stored = queued(call, sent.Id);
    if (stored.ArrivedOn) throw new Refusal(HAS_ARRIVED);
    const AppointmentOn = appointmentOf(call, sent);
    if (AppointmentOn !== stored.AppointmentOn) {
      const moved = { ...stored, AppointmentOn, Rank: appointmentRank(call, AppointmentOn, stored.Id) };
      refuseSecondEntry(call, moved);
      call.store.save(waitingEntries, moved);
    }
    return new Success(stored.Id, { message: SAVED });
  }),

  Attended: post(mayDo(Permissions.Edit), (call) => {
    const stored = queued(call, call.read(is.record({ Id: is.id })).Id);
    // A second device may mark the same arrival: the first time stands.
    if (stored.ArrivedOn) return;
    const arrived = { ...stored, ArrivedOn: momentText(call.now) };
    // Who comes before their day waits today as well: it may be a slip, and the appointment stays.
    if (dayOf(call, stored) !== call.today) {
      call.store.add(waitingEntries, stored);
      Object.assign(arrived, { AppointmentOn: null, Rank: lastRank(call) });
      refuseSecondEntry(call, arrived);
    }
    call.store.save(waitingEntries, arrived);
    tellOfEntry(call, arrived);
  }),

  // Two entries trade their ranks, so none is lost or doubled, whatever the caller's list looked like.
  UpdateWaitingSequence: post(mayDo(Permissions.Edit), (call) => {
    const { currentSeqId, isUp } = call.readQuery(sentMove);
    const queue = queueOf(call);
    const [moved, neighbour] = [queue[currentSeqId - 1], queue[currentSeqId - 1 + (isUp ? -1 : 1)]];
    if (!moved) throw new Refusal(GONE);
    if (!neighbour) return;
    if (dayOf(call, moved) !== dayOf(call, neighbour)) throw new Refusal(OTHER_DAY);
    call.store.save(waitingEntries, { ...moved, Rank: neighbour.Rank });
    call.store.save(waitingEntries, { ...neighbour, Rank: moved.Rank });
  }),

  // Whoever has arrived since the caller's list was read isn't sent away as an appointment.
  Delete: post(mayDo(Permissions.Delete), (call) => {
    const { Id, ArrivedOn } = queued(call, call.id);
    if (ArrivedOn && call.read(seenArrival).CommingDateTime === null) throw new Refusal(HAS_ARRIVED);
    call.store.remove(waitingEntries, Id);
    return new Success(null, { message: DELETED });
  }),
};

function queued(call: Call, id: number): Readonly<WaitingEntry> {
  const entry = queueOf(call).find(({ Id }) => Id === id);
  if (!entry) throw new Refusal(GONE);
  return entry;
}

function refuseSecondEntry(call: Call, entry: Readonly<WaitingEntry>): void {
  const isTwin = (one: Readonly<WaitingEntry>) =>
    one.Id !== entry.Id && one.MemberId === entry.MemberId && dayOf(call, one) === dayOf(call, entry);
  if (entry.MemberId && queueOf(call).some(isTwin)) throw new Refusal(TWICE);
}

function appointmentOf(call: Call, { ReservationTime, TimePicker }: is.Output<typeof sentEntry>): string {
  if (!ReservationTime || !TimePicker) throw new Refusal(NO_MOMENT);
  const day = ReservationTime.slice(0, 10);
  if (day < call.today) throw new Refusal(PAST);
  return `${day}${TimePicker.slice(10)}`;
}

function toRow(call: Call) {
  const [detailsOf, latestOf] = [personDetails(call), latestConfessions(call)];
  return (entry: Readonly<WaitingEntry>, index: number): ConfessionWaitingRowDto => {
    const person = call.findPerson(entry.MemberId);
    const details = person && detailsOf(person);
    return {
      Id: entry.Id,
      SequenceNumber: index + 1,
      MemberId: entry.MemberId,
      MemberName: details?.Name ?? entry.TypedName,
      PhotoPath: details?.PhotoPath ?? shownPhoto({}),
      Age: details?.Birthdate ? ageOn(call.now, details.Birthdate) : null,
      ReservationDateTime: entry.AppointmentOn,
      CommingDateTime: entry.ArrivedOn,
      WaitingTime: entry.ArrivedOn ? waitText(call, minutesWaited(call, entry.ArrivedOn)) : '',
      LastConfessionDate: (person && latestOf(person)?.ConfessionDate) ?? null,
    };
  };
}

function waitText(call: Call, waited: number): string {
  const [hours, minutes] = [Math.floor(waited / 60), waited % 60];
  return call.say(hours ? HOURS : MINUTES, { hours, minutes });
}
