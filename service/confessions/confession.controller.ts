import type {
  ConfessionDto,
  ConfessionListItem,
  ConfessionRowDto,
  ConfessionsFilterDto,
  ConfessionsListDto,
  MemberConfessionInfo,
  MemberLastConfessionInfoDto,
} from '@app/confessions/records/confession-records';
import { isSame, withOwnChanges } from '@app/core/base/own-changes';
import { Constants } from '@app/core/constants/constants';
import { dateFormats } from '../admin/application-settings';
import { Bare, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { daysFrom, dayText, writtenDay } from '../framework/days';
import { page } from '../framework/lists';
import { Controller, download, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { dayCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { historyOf, isWithin, latestFirst, visibleConfessions } from './history';
import { personDetails } from './person-details';
import { leaveQueue } from './queue';
import { Confession, confessions, spiritualExercises } from './records';
import { reminderSettingsOf, updateReminderSettings } from './reminders';
import { mayRead, mayReadNotes, mayUseExercises, mayWriteNotes, shownExerciseIds, shownNotes } from './rights';
import { DELETED, HEADINGS, SAVED } from './words';

const { Constructs, Permissions } = Constants.Security;

const NO_DATE: Text = { en: 'Please enter the confession date.', ar: 'من فضلك أدخل تاريخ الاعتراف.' };
const TOO_LATE: Text = {
  en: "The confession date can't be later than tomorrow.",
  ar: 'لا يمكن أن يكون تاريخ الاعتراف بعد الغد.',
};
const TITLE: Text = { en: 'Confessions', ar: 'الاعترافات' };

const sentConfession = is.record({
  Id: is.id,
  MemberId: is.id,
  ConfessionDate: is.day,
  Notes: is.longText,
  SelectedSpiritualExerciseIds: is.list(is.id),
  NextConfessionDate: is.day,
} satisfies is.FieldsOf<ConfessionDto>);
/** Without `Sort`: an order by notes would tell something of them to those who may not read them. */
const paging = { Page: is.listFields.Page, PageSize: is.listFields.PageSize };
const sentFilter = is.record({ ...paging, StartDate: is.day, EndDate: is.day } satisfies is.FieldsOf<ConfessionsFilterDto>);
export const sentPersonPage = is.record({ ...paging, MemberId: is.id });

const mayDo = (...permissions: string[]) => may(Constructs.Confessions, ...permissions);

export const confessionController: Controller = {
  List: get(mayRead, (call): ConfessionsListDto => {
    const { Data, ...totals } = page(matching(call), call.read(sentFilter));
    return { DataSource: { ...totals, Data: Data.map(toRow(call)) }, ...reminderSettingsOf(call) };
  }),

  Export: download(mayRead, (call) => {
    const { name, mobile, email, birthdate, confessionDate, notes } = HEADINGS;
    const headings = [name, mobile, email, birthdate, confessionDate, ...(mayReadNotes(call) ? [notes] : [])];
    const rows = matching(call)
      .map(toRow(call))
      .map((row) => [
        row.MemberName,
        row.MemberMobile,
        row.MemberEmail,
        dayCell(row.Birthdate),
        dayCell(row.ConfessionDate),
        row.Notes,
      ]);
    return spreadsheet(call, TITLE, [headings.map((text) => call.say(text)), ...rows]);
  }),

  ListConfessionForUser: get(mayRead, (call) => {
    const sent = call.read(sentPersonPage);
    return page(
      historyOf(call, call.person(sent.MemberId).Id).map((confession) => toItem(call, confession)),
      sent,
    );
  }),

  GetMemberLastConfessionInfromation: get(mayDo(Permissions.Read, Permissions.Add), (call) => {
    const history = historyOf(call, call.person(call.number('memberId')).Id);
    const written = (one?: Readonly<Confession>) =>
      one ? writtenDay(one.ConfessionDate, dateFormats[call.churchService.DateFormatMode]) : '';
    return new Bare({
      FirstConfessionDate: written(history.at(-1)),
      LastConfessionDate: written(history[0]),
      Confens: history.length,
      Notes: shownNotes(call, history[0]),
      SelectedSpiritualExerciseIds: shownExerciseIds(call, history[0]),
    } satisfies MemberLastConfessionInfoDto);
  }),

  EditConfession: get(mayDo(Permissions.Read, Permissions.Edit), (call): ConfessionDto => {
    const stored = visibleConfession(call, call.number('confessionId'));
    const { Id, MemberId, ConfessionDate, NextConfessionDate } = stored;
    const [Notes, SelectedSpiritualExerciseIds] = [shownNotes(call, stored), shownExerciseIds(call, stored)];
    return { Id, MemberId, ConfessionDate, NextConfessionDate, Notes, SelectedSpiritualExerciseIds };
  }),

  // A new confession starts from the latest one. What the caller's form doesn't show is carried over here.
  CreateConfession: post(mayDo(Permissions.Add), (call) => {
    const sent = call.read(sentConfession);
    const MemberId = call.person(sent.MemberId).Id;
    const history = historyOf(call, MemberId);
    const latest = history.at(0);
    const own: Omit<Confession, 'Id'> = {
      ChurchServiceId: call.churchService.Id,
      MemberId,
      ...datesOf(call, sent),
      Notes: mayWriteNotes(call) ? sent.Notes : (latest?.Notes ?? ''),
      ExerciseIds: mayUseExercises(call) ? exerciseIdsOf(call, sent) : (latest?.ExerciseIds ?? []),
      RemindedOf: null,
    };
    // Two may record the same confession: what the second one leaves as the form brought it undoes nothing of the first.
    const same = latest?.ConfessionDate === own.ConfessionDate ? latest : undefined;
    const before = history.find(({ ConfessionDate }) => ConfessionDate < own.ConfessionDate);
    const offered = { ...own, Notes: before?.Notes ?? '', ExerciseIds: before?.ExerciseIds ?? [], NextConfessionDate: null };
    const added = same ? withOwnChanges(offered, own, same) : own;
    const { Id } = isSame(added, same) ? same! : call.store.add(confessions, added);
    leaveQueue(call, MemberId, own.ConfessionDate);
    return new Success(Id, { message: SAVED });
  }),

  // The confession stays with its person, and what the caller doesn't see stays as it is.
  UpdateConfession: post(mayDo(Permissions.Edit), (call) => {
    const sent = call.read(sentConfession);
    const stored = visibleConfession(call, sent.Id);
    call.store.save(confessions, {
      ...stored,
      ...datesOf(call, sent),
      Notes: mayWriteNotes(call) ? sent.Notes : stored.Notes,
      ExerciseIds: mayUseExercises(call) ? exerciseIdsOf(call, sent) : stored.ExerciseIds,
    });
    return new Success(stored.Id, { message: SAVED });
  }),

  Delete: get(mayDo(Permissions.Delete), (call) => {
    call.store.remove(confessions, visibleConfession(call, call.id).Id);
    return new Success(null, { message: DELETED });
  }),

  UpdateConfessionNotificationSettings: updateReminderSettings,
};

export const getMemberConfessionInfo = get(mayRead, (call): MemberConfessionInfo => {
  const history = historyOf(call, call.person(call.number('memberId')).Id);
  return {
    FirstConfessionDate: history.at(-1)?.ConfessionDate ?? null,
    LastConfessionDate: history.at(0)?.ConfessionDate ?? null,
    NextConfessionDate: history.at(0)?.NextConfessionDate ?? null,
    Confens: history.length,
  };
});

function visibleConfession(call: Call, id: number): Readonly<Confession> {
  const confession = call.record(confessions, id);
  call.person(confession.MemberId);
  return confession;
}

function matching(call: Call): Readonly<Confession>[] {
  const { StartDate, EndDate } = call.read(sentFilter);
  return latestFirst(visibleConfessions(call).filter((confession) => isWithin(confession, StartDate, EndDate)));
}

function toItem(call: Call, confession: Readonly<Confession>): ConfessionListItem {
  return { Id: confession.Id, ConfessionDate: confession.ConfessionDate, Notes: shownNotes(call, confession) };
}

function toRow(call: Call) {
  const detailsOf = personDetails(call);
  return (confession: Readonly<Confession>): ConfessionRowDto => {
    const { MemberId } = confession;
    const { Name, PhotoPath, Mobile, Email, Birthdate } = detailsOf(call.person(MemberId));
    return {
      ...toItem(call, confession),
      MemberId,
      MemberName: Name,
      PhotoPath,
      MemberMobile: Mobile,
      MemberEmail: Email,
      Birthdate,
    };
  };
}

function datesOf(call: Call, { ConfessionDate, NextConfessionDate }: is.Output<typeof sentConfession>) {
  if (!ConfessionDate) throw new Refusal(NO_DATE);
  if (ConfessionDate > dayText(daysFrom(call.now, 1))) throw new Refusal(TOO_LATE);
  return { ConfessionDate, NextConfessionDate };
}

/** An exercise that was deleted while the form stood open is left out; the form couldn't take it off. */
function exerciseIdsOf(call: Call, sent: is.Output<typeof sentConfession>): number[] {
  return [...new Set(sent.SelectedSpiritualExerciseIds)].filter((id) => call.findRecord(spiritualExercises, id));
}
