import type { SpiritualExerciseDto, SpiritualExerciseListItem } from '@app/confessions/records/confession-records';
import { Bare, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { Controller, download, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { cleanText } from '../people/search';
import { sentPersonPage } from './confession.controller';
import { historyOf, visibleConfessions } from './history';
import { confessions, SpiritualExercise, spiritualExercises } from './records';
import { mayRead, mayUseExercises } from './rights';
import { DELETED, HEADINGS, SAVED } from './words';

const NO_NAME: Text = { en: 'Please enter a name.', ar: 'من فضلك أدخل الاسم.' };
const EXISTS: Text = { en: 'This spiritual exercise exists already.', ar: 'هذا التدريب الروحي موجود بالفعل.' };
const TITLE: Text = { en: 'Spiritual Exercises', ar: 'التداريب الروحية' };

const sentExercise = is.record({ Id: is.id, Exercise: is.text() } satisfies is.FieldsOf<SpiritualExerciseDto, 'NumberOfMembers'>);

export const exerciseController: Controller = {
  List: get(mayUseExercises, (call) => {
    const sent = call.read(is.listRequest);
    return page(withCounts(call, sent.SearchText), sent);
  }),

  ExportSpiritualExercise: download(mayUseExercises, (call) => {
    const found = withCounts(call, call.read(is.record({ searchText: is.text() })).searchText);
    const headings = [call.say(HEADINGS.exercise), call.say(HEADINGS.people)];
    return spreadsheet(call, TITLE, [headings, ...found.map((row) => [row.Exercise, row.NumberOfMembers])]);
  }),

  Create: post(mayUseExercises, (call) => {
    const Exercise = freeName(call, call.read(sentExercise).Exercise);
    const { Id } = call.store.add(spiritualExercises, { ChurchServiceId: call.churchService.Id, Exercise });
    return new Success(Id, { message: SAVED });
  }),

  Update: post(mayUseExercises, (call) => {
    const sent = call.read(sentExercise);
    const stored = call.record(spiritualExercises, sent.Id);
    call.store.save(spiritualExercises, { ...stored, Exercise: freeName(call, sent.Exercise, stored.Id) });
    return new Success(stored.Id, { message: SAVED });
  }),

  Delete: post(mayUseExercises, (call) => {
    const { Id } = call.record(spiritualExercises);
    for (const confession of call.records(confessions).filter(({ ExerciseIds }) => ExerciseIds.includes(Id))) {
      call.store.save(confessions, { ...confession, ExerciseIds: confession.ExerciseIds.filter((id) => id !== Id) });
    }
    call.store.remove(spiritualExercises, Id);
    return new Success(null, { message: DELETED });
  }),
};

/** The choices of the confession editor. */
export const listExerciseChoices = get(
  mayUseExercises,
  (call) => new Bare(named(call, call.text('text')).map(({ Id, Exercise }) => ({ Key: Id, Value: Exercise }))),
);

/** Every exercise that a person has been given, the most recent first. */
export const listExercisesOfPerson = get(
  (call) => mayRead(call) && mayUseExercises(call),
  (call) => {
    const sent = call.read(sentPersonPage);
    const ids = new Set(historyOf(call, call.person(sent.MemberId).Id).flatMap(({ ExerciseIds }) => ExerciseIds));
    const given = [...ids].flatMap((id) => call.findRecord(spiritualExercises, id) ?? []);
    return page<SpiritualExerciseListItem>(
      given.map(({ Id, Exercise }) => ({ Id, Exercise })),
      sent,
    );
  },
);

function named(call: Call, text: string): Readonly<SpiritualExercise>[] {
  const wanted = cleanText(text);
  return call
    .records(spiritualExercises)
    .filter(({ Exercise }) => cleanText(Exercise).includes(wanted))
    .sort((a, b) => a.Exercise.localeCompare(b.Exercise));
}

function withCounts(call: Call, text: string): SpiritualExerciseDto[] {
  const all = visibleConfessions(call);
  const peopleWith = (id: number) =>
    new Set(all.filter(({ ExerciseIds }) => ExerciseIds.includes(id)).map((one) => one.MemberId));
  return named(call, text).map(({ Id, Exercise }) => ({ Id, Exercise, NumberOfMembers: peopleWith(Id).size }));
}

function freeName(call: Call, name: string, ownId = 0): string {
  if (!name) throw new Refusal(NO_NAME);
  const isTaken = call
    .records(spiritualExercises)
    .some((one) => one.Id !== ownId && one.Exercise.toLowerCase() === name.toLowerCase());
  if (isTaken) throw new Refusal(EXISTS);
  return name;
}
