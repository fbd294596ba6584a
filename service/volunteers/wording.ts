import type { TemplateField } from '@app/volunteers/records/volunteer-records';
import { churchAddress } from '../admin/site';
import { placeholderFields } from '../communication/placeholders';
import { withDirection } from '../communication/with-direction';
import { spokenTime } from '../events/occurrence-card';
import { dayOf, Occurrence } from '../events/occurrences';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { dayInWords } from '../framework/days';
import { escapeHtml, Text } from '../framework/text';
import { Volunteer } from './records';
import { Roster } from './roster';

const OF_EVENT: Text = { en: 'Event', ar: 'الحدث' };
const OF_PERSON: Text = { en: 'Volunteer', ar: 'المتطوع' };
const ANSWER_HERE: Text = { en: 'Please accept or reject here:', ar: 'من فضلك اقبل أو اعتذر من هنا:' };
const NO_WORDS: Text = { en: 'Please write a subject and a text.', ar: 'من فضلك اكتب الموضوع والنص.' };

const FIELD_NAMES = {
  '[EVENT_NAME]': { en: 'Event Name', ar: 'اسم الحدث' },
  '[EVENT_DATE]': { en: 'Event Date', ar: 'تاريخ الحدث' },
  '[ROLE_NAME]': { en: 'Role', ar: 'الدور', as: 'Role of a volunteer' },
  '[CHURCH_NAME]': { en: 'Church Name', ar: 'اسم الكنيسة' },
} satisfies Record<string, Text>;

export function templateFields(call: Call): TemplateField[] {
  const field = (place: string, Value: string, group: Text) => ({
    Key: place,
    Value,
    Description: place,
    groupingName: call.say(group),
  });
  return [
    ...Object.entries(FIELD_NAMES).map(([place, name]) => field(place, call.say(name), OF_EVENT)),
    ...placeholderFields(call).map(({ Description, Value }) => field(Description, Value, OF_PERSON)),
  ];
}

/** What the fields above stand for in a message about these assignments of one person. */
export function fieldValues(
  call: Call,
  roster: Roster,
  own: readonly Readonly<Volunteer>[],
): Record<keyof typeof FIELD_NAMES, string> {
  const listed = (textOf: (one: Readonly<Volunteer>) => string) => [...new Set(own.map(textOf))].join(', ');
  return {
    '[EVENT_NAME]': listed((one) => roster.occurrenceOf(one).Name),
    '[EVENT_DATE]': listed((one) => whenText(call, roster.occurrenceOf(one))),
    '[ROLE_NAME]': listed((one) => roster.roleOf(one.ScheduleRoleId).Name),
    '[CHURCH_NAME]': call.churchService.Name,
  };
}

export function scheduleHtml(call: Call, roster: Roster, own: readonly Readonly<Volunteer>[]): string {
  const lines = own.map((one) => {
    const [when, role] = [whenText(call, roster.occurrenceOf(one)), roster.roleOf(one.ScheduleRoleId).Name];
    return `<li>${escapeHtml(when)}: <b>${escapeHtml(role)}</b></li>`;
  });
  return withDirection(`<ul>${lines.join('')}</ul>`);
}

/** The address is written out, so that it also shows where a mail is read as plain text. */
export function answerLinkHtml(call: Call, ...keys: string[]): string {
  const link = escapeHtml(`${churchAddress(call, call.churchService)}volunteers/${keys.join('/')}?pnId=${call.churchService.Id}`);
  return `<p>${call.say(ANSWER_HERE)}<br><a href="${link}">${link}</a></p>`;
}

export function checkWords({ Subject, Body }: { Subject: string; Body: string }): void {
  if (!Subject || !Body) throw new Refusal(NO_WORDS);
}

function whenText(call: Call, { event, StartsOn }: Occurrence): string {
  const day = dayInWords(dayOf(StartsOn), call.language);
  return event.IsAllDay ? day : `${day} ${spokenTime(call, StartsOn)}`;
}
