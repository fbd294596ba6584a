/*
 * Turns the submissions that a search found into the figures of a form's statistics. The answers
 * are first gathered per field; each entry type then picks its own fields from them and shapes the
 * answers: texts and files as a list of the last ones, dates and numbers as counts per value,
 * lists as counts per option. Nothing is stored here.
 */
import { takesAnswer } from '@app/core/enums/control-kinds';
import { MemberEntryType } from '@app/core/enums/enums';
import type { FormStatisticsVm } from '@app/forms/records/submission-records';
import { answerText, plainLabel } from './answers';
import { Answer, FileAnswer, Form, FormField } from './records';
import { Found } from './search';

/** A dialog can't show more texts or files of one field; the list and the export have them all. */
const MOST_LISTED = 200;

/** `total` counts all submissions of the form: visits can't be filtered, so the completion rate isn't either. */
export function statisticsOf(form: Readonly<Form>, found: Found, total: number): FormStatisticsVm {
  const fields = form.Fields.filter(takesAnswer).map((field) => ({
    field,
    answers: found.map(({ Answers }) => Answers[field.Id]).filter((answer) => answer !== undefined),
  }));
  // A field without answers is dropped here, so it stands in `FormFields` with a count of 0 but in
  // no entry group. The casts in the callbacks below rely on the type being matched first.
  const groups = <Entry>(type: MemberEntryType, entries: (answers: Answer[], field: Readonly<FormField>) => Entry[]) =>
    fields
      .filter(({ field, answers }) => field.EntryTypeId === type && answers.length > 0)
      .map(({ field, answers }) => ({ FormFieldId: field.Id, Entries: entries(answers, field) }));
  // 30 submissions and 120 visits give a rate of 25. `Math.max` keeps it from passing 100 when
  // fewer visits than submissions were counted.
  return {
    TotalResponses: found.length,
    CompletionRate: total ? Math.round((100 * total) / Math.max(form.Visits, total)) : 0,
    AvgTime: averageTime(found),
    FormFields: fields.map(({ field, answers }) => ({
      Id: field.Id,
      Alias: plainLabel(field),
      ResponsesCount: answers.length,
      EntryTypeId: field.EntryTypeId,
    })),
    FieldEntryTexts: groups(MemberEntryType.Text, (answers, field) => latest(answers).map((one) => answerText(field, one))),
    FieldEntryDates: groups(MemberEntryType.Date, (answers) => tally(answers as string[])),
    FieldEntryNumbers: groups(MemberEntryType.Number, (answers) => tally(answers as number[])),
    FieldEntryAttachments: groups(MemberEntryType.File, (answers) =>
      latest(answers as FileAnswer[]).map(({ AttachmentId, FileName }) => ({ AttachmentId, FileName })),
    ),
    FieldEntryLists: groups(MemberEntryType.List, (answers, field) =>
      field.FormFieldOptions.map(({ Id, Value }) => ({
        Alias: Value,
        ResponsesCount: (answers as number[][]).filter((chosen) => chosen.includes(Id)).length,
      })).filter(({ ResponsesCount }) => ResponsesCount > 0),
    ),
  };
}

/**
 * Of 250 answers, the 250th down to the 51st remain, in that order.
 */
const latest = <One>(answers: One[]): One[] => answers.slice(-MOST_LISTED).toReversed();

function tally<Key extends string | number>(values: Key[]) {
  return [...Map.groupBy(values, (value) => value)]
    .map(([Key, same]) => ({ Key, Value: same.length }))
    .sort((a, b) => (a.Key < b.Key ? -1 : 1));
}

/** Minutes and seconds; empty when no submission tells its time. */
function averageTime(found: Found): string {
  const timed = found.filter(({ ElapsedTimeInSec }) => ElapsedTimeInSec > 0);
  if (timed.length === 0) return '';
  // Rounded before the split, so that the seconds never read 60. Times of 50, 75 and 0 leave two
  // that count; their mean of 62.5 becomes 63, shown as "1:03".
  const seconds = Math.round(timed.reduce((sum, one) => sum + one.ElapsedTimeInSec, 0) / timed.length);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}
