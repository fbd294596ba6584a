import { attendeeKey } from '@app/attendance/records/attendee-key';
import { FamilyRole, Gender } from '@app/core/enums/enums';
import type { AttendanceCard, AttendeeRow } from '@app/events/records/attendance';
import { knownGroups } from '../admin/known-services';
import { guestAt, placesAt } from '../booking/places';
import { bookedPlaces } from '../booking/records';
import { dayOf, occurrenceOfSchedule, schedulesOf, type StoredOccurrence } from '../events/occurrences';
import { answerText, guestOf } from '../forms/answers';
import { forms, Submission, submissions, submissionsOf } from '../forms/records';
import { Call } from '../framework/call';
import { ageOn } from '../framework/days';
import type { Store } from '../framework/store';
import { relativesOf } from '../people/family';
import { fieldName } from '../people/field-names';
import { valueText, wordedText } from '../people/field-text';
import { fieldConfigurations, readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { valueOf } from '../people/own-fields';
import { nameInFamily } from '../people/person-choice';
import { people, Person } from '../people/records';
import { cleanName, cleanText } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { AttendanceSheet } from './recording';
import { Attendance, attendances, Attendee } from './records';
import { rosterAtDoor } from './roster';

export interface Described {
  person?: Readonly<Person>;
  name: string;
  firstName: string;
  familyName: string;
  mobile: string | null;
  email: string;
  photo: string;
  gender: Gender;
}

/** What the caller may read of a person or a guest. */
export function describer(call: Call): (who: Attendee) => Described {
  const { store, churchService } = call;
  const isReadable = readableFields(call);
  return ({ MemberId, SubmissionId }) => {
    const person = store.get(people, MemberId);
    if (person) {
      return {
        person,
        name: fullName(person.Name, churchService),
        firstName: person.Name.FirstName,
        familyName: person.Name.SecondName,
        mobile: isReadable('Mobile') ? person.Mobile : null,
        email: isReadable('Email') ? person.Email : '',
        photo: shownPhoto(isReadable('Photo') ? person : {}),
        gender: isReadable('Gender') ? person.Gender : Gender.Unknown,
      };
    }
    const submission = store.get(submissions, SubmissionId);
    const form = store.get(forms, submission?.FormId);
    const place = store.get(bookedPlaces, SubmissionId);
    const guest = place ? guestAt(place) : submission && form && guestOf(form, submission);
    const { FirstName = '', LastName = '', Mobile = null, Email = '' } = guest ?? {};
    const name = `${FirstName} ${LastName}`.trim() || call.say({ en: 'Guest', ar: 'ضيف' });
    const photo = shownPhoto({});
    return { name, firstName: FirstName, familyName: LastName, mobile: Mobile, email: Email, photo, gender: Gender.Unknown };
  };
}

/** The lines of the list at the door. */
export function attendeeRows(call: Call, sheet: AttendanceSheet): AttendeeRow[] {
  const { occurrence } = sheet;
  const describe = describer(call);
  const lastTimes = lastTimesBefore(call, sheet);
  const seenGroups = knownGroups(call);
  const lines = [...rosterAtDoor(call, occurrence, sheet.all).values()].map((who) => {
    const { person, name, mobile, photo, gender } = describe(who);
    const attendance = sheet.of(who);
    const last = lastTimes.get(attendeeKey(who)) ?? null;
    const entry = {
      MemberId: who.MemberId ?? 0,
      SubmissionId: who.MemberId ? null : who.SubmissionId,
      // Father and son may have one name. At the door they stand in one menu, and only the child gets a tag.
      FullName: person ? nameInFamily(call, person) : name,
      IsAttended: !!attendance,
      CheckinDate: attendance?.CheckinDate ?? null,
      CheckoutDate: attendance?.CheckoutDate ?? null,
    };
    const row: AttendeeRow = {
      ...entry,
      ScheduleId: occurrence.schedule.Id,
      CleanedFullName: person ? cleanName(person, call.churchService) : cleanText(name),
      Mobile: mobile,
      PhotoPath: photo,
      IsGuest: !person,
      Gender: gender,
      MemberGroups: person?.GroupIds.filter((id) => seenGroups.has(id)) ?? [],
      BookingId: who.BookingId ?? null,
      LastAttendanceDate: last?.slice(0, 10) ?? null,
      LastAttendanceDateString: last,
      FormUserEntryDto: null,
    };
    // Guests belong to those they were booked with.
    const family = who.BookingId ? `booking ${who.BookingId}` : person?.FamilyId;
    return { entry, row, family: occurrence.event.IsFamilyCheckinEnabled ? family : null };
  });
  const families = Map.groupBy(lines, (line) => line.family);
  return lines.map(({ row, entry, family }) => ({
    ...row,
    FamilyMembers: family ? families.get(family)!.flatMap((other) => (other.entry === entry ? [] : other.entry)) : [],
  }));
}

/** A list on paper may be entered weeks later: then the start counts, not the check-in. */
function lastTimesBefore({ store }: Call, { occurrence }: AttendanceSheet): Map<string, string> {
  const schedules = schedulesOf(store, occurrence.event.Id).map((schedule) => occurrenceOfSchedule(store, schedule));
  const starts = new Map(schedules.map(({ schedule, StartsOn }) => [schedule.Id, StartsOn]));
  const times = new Map<string, string>();
  for (const one of store.all(attendances)) {
    const start = starts.get(one.ScheduleId);
    if (!start || start >= occurrence.StartsOn) continue;
    const key = attendeeKey(one);
    const time = dayOf(one.CheckinDate) === dayOf(start) ? one.CheckinDate : start;
    if (time > (times.get(key) ?? '')) times.set(key, time);
  }
  return times;
}

const ADULT = 18;

/**
 * Who may be a child counts as one: nobody is handed over without a code because a birth date is missing. Nobody begins as a
 * spouse, but whoever is entered first begins as the head of the family, so that only a spouse's one partner is surely no child.
 */
function isChild(call: Call, person: Readonly<Person> | undefined): boolean {
  if (person?.Birthdate) return ageOn(call.now, person.Birthdate) < ADULT;
  if (person?.FamilyRole !== FamilyRole.Primary) return person?.FamilyRole !== FamilyRole.Spouse;
  const roles = relativesOf(call, person.FamilyId).map((relative) => relative.FamilyRole);
  return !roles.includes(FamilyRole.Spouse) || roles.filter((role) => role === FamilyRole.Primary).length > 1;
}

/** What was answered to the form's question about this field of the profile. */
function answerIn(store: Store, submission: Readonly<Submission> | undefined, profileFieldId: number): string {
  const field = store.get(forms, submission?.FormId)?.Fields.find((one) => one.ChurchServiceMemberFieldId === profileFieldId);
  return field ? answerText(field, submission!.Answers[field.Id]) : '';
}

/** Only a card with a code is printed as a tag, which grown-ups don't wear. */
export function attendanceCards(
  call: Call,
  occurrence: StoredOccurrence,
  recorded: readonly Readonly<Attendance>[],
): AttendanceCard[] {
  const { event } = occurrence;
  const describe = describer(call);
  const field = fieldConfigurations(call.store, call.churchService, call.access!.role).find(
    (one) => one.IsCustomField && one.CanRead && one.FieldConfigurationDto.ChurchServiceMemberFieldId === event.NameTagFieldId,
  );
  const places = field ? placesAt(call.store, occurrence) : [];
  const answeredAtDoor = field ? submissionsOf(call.store, event.CheckInFormId) : [];
  const answerOf = ({ Id, MemberId, SubmissionId }: Readonly<Attendance>) => {
    const place = places.find((one) => (MemberId ? one.MemberId === MemberId : one.Id === SubmissionId));
    // Two greeters may have the check-in form open, and only one of them hears of the allergy.
    const given = [
      ...answeredAtDoor.filter((one) => one.AttendanceId === Id).reverse(),
      answeredAtDoor.findLast((one) => MemberId && one.MemberId === MemberId),
      call.store.get(submissions, place?.FormResponseId),
    ];
    return given.map((one) => answerIn(call.store, one, event.NameTagFieldId)).find(Boolean) ?? '';
  };
  return recorded.map((one) => {
    const { person, firstName, familyName } = describe(one);
    const options = field?.FieldConfigurationDto.MemberFieldListValues;
    const inProfile = field && person ? valueText(valueOf(person, event.NameTagFieldId), options) : '';
    return {
      MemberId: one.MemberId ?? 0,
      CheckinDate: one.CheckinDate,
      CheckoutDate: one.CheckoutDate,
      MemberFirstName: firstName,
      MemberFamilyName: familyName,
      CheckinCode: isChild(call, person) ? one.CheckinCode : null,
      CustomFieldAlias: field ? fieldName(call, field) : null,
      CustomFieldValue: wordedText(call, inProfile || answerOf(one)),
    };
  });
}
