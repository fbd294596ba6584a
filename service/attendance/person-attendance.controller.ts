import { attendeeKey } from '@app/attendance/records/attendee-key';
import { Constants } from '@app/core/constants/constants';
import type { MemberMeetingInfo, MemberScheduleItem } from '@app/people/records/member-dashboard';
import { dateFormats } from '../admin/application-settings';
import { spokenTime } from '../events/occurrence-card';
import { dayOf, occurrenceOfSchedule } from '../events/occurrences';
import { schedules } from '../events/records';
import { staffSees } from '../events/scope';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { Controller, download, get, may } from '../framework/method';
import * as is from '../framework/schema';
import { dayCell, spreadsheet } from '../framework/spreadsheet';
import { people } from '../people/records';
import { isInScope } from '../people/scope';
import { heldOccurrences, percent } from './held';
import { attendances } from './records';
import { isExpected, namedAt } from './roster';
import { words } from './words';

const { Constructs, Permissions } = Constants.Security;
const mayView = may(Constructs.ScheduleDates, Permissions.ViewAttendance);

const sentFilter = is.record({ MemberId: is.id, From: is.day, To: is.day, IsCheckedInOnly: is.flag });

export const personSchedulesController: Controller = {
  ListMemberSchedules: get(may(Constructs.ScheduleDates, Permissions.ViewAttendance, Permissions.Booking), (call) =>
    listed(call).map(({ occurrence, booking, came }): MemberScheduleItem => ({
      Day: writtenDay(dayOf(occurrence.StartsOn), dateFormats[call.churchService.DateFormatMode]),
      StartTimeString: spokenTime(call, occurrence.StartsOn),
      ScheduleName: occurrence.Name,
      ServiceName: call.churchService.Name,
      IsBookingEnabled: !!booking,
      IsCheckedIn: came,
      ScrambledScheduleId: occurrence.schedule.ScrambledId,
      ScrambledBookingId: booking?.ScrambledBookingId ?? '',
    })),
  ),

  ExportMemberSchedules: download(mayView, (call) =>
    spreadsheet(call, words.attendance, [
      [words.day, words.time, words.event, words.attendance].map((heading) => call.say(heading)),
      ...listed(call).map(({ occurrence: { StartsOn, Name }, came, isHeld }) => [
        dayCell(dayOf(StartsOn)),
        spokenTime(call, StartsOn),
        Name,
        isHeld ? call.say(came ? words.attended : words.absent) : '',
      ]),
    ]),
  ),
};

export const personMeetingsController: Controller = {
  GetMemberMeetingsInfo: get(mayView, (call): MemberMeetingInfo => {
    const held = occurrencesOfPerson(call).filter(({ isHeld }) => isHeld);
    const attended = held.filter(({ came }) => came).length;
    const AttendanceRate = percent(attended, held.length);
    // Red, yellow or green.
    const PercentageValue = 1 + Number(AttendanceRate >= 40) + Number(AttendanceRate >= 70);
    return { NoOfAttendedSchedules: attended, NoOfNotAttendedSchedules: held.length - attended, AttendanceRate, PercentageValue };
  }),
};

function listed(call: Call) {
  const { IsCheckedInOnly } = call.read(sentFilter);
  return occurrencesOfPerson(call).filter(({ came }) => came || !IsCheckedInOnly);
}

/** What the person came to, missed or has booked, the latest first. Who may only book sees only the bookings. */
function occurrencesOfPerson(call: Call) {
  const { MemberId, From, To } = call.read(sentFilter);
  const stored = call.store.get(people, MemberId);
  // The dashboard also shows people who are deleted and can be restored.
  const person = stored?.IsDeleted && isInScope(stored, call.access!) ? stored : call.person(MemberId);
  const isInRange = (day: string) => day >= (From ?? '') && day <= (To ?? day);
  const taken = mayView(call) ? heldOccurrences(call, (_, day) => isInRange(day)).filter(({ isByName }) => isByName) : [];
  const held = new Set(taken.map(({ occurrence }) => occurrence.schedule.Id));
  const own = attendeeKey({ MemberId: person.Id });
  const visited = new Set(call.records(attendances).flatMap((one) => (attendeeKey(one) === own ? one.ScheduleId : [])));
  return call
    .records(schedules)
    .map((schedule) => occurrenceOfSchedule(call.store, schedule))
    .filter(({ event, StartsOn }) => staffSees(call, event) && isInRange(dayOf(StartsOn)))
    .flatMap((occurrence) => {
      const named = namedAt(call.store, occurrence).findLast((one) => one.MemberId === person.Id);
      const isHeld = held.has(occurrence.schedule.Id);
      const came = isHeld && visited.has(occurrence.schedule.Id);
      const booking = named?.BookingId ? named : undefined;
      return came || booking || (isHeld && (named || isExpected(call, occurrence, person)))
        ? { occurrence, booking, came, isHeld }
        : [];
    })
    .sort((a, b) => b.occurrence.StartsOn.localeCompare(a.occurrence.StartsOn));
}
