/*
 * Gives part of the demo church a history of confessions with exercises and next dates, then puts
 * the first few of the same people into the waiting queue. Exercises are stored first because
 * confessions hold their ids.
 */
import { confessions, spiritualExercises, waitingEntries } from '../confessions/records';
import { ageOn, daysFrom, dayText, momentText } from '../framework/days';
import type { DemoWorld } from './demo';

const EXERCISES = [
  'Morning prayer',
  'A psalm every day',
  'A Gospel chapter every day',
  'Fasting on Fridays',
  'Visiting the sick',
];
/**
 * Two of the five notes are empty, so about two confessions in five have none.
 */
const NOTES = ['', 'Spoke about patience at home', 'Is finding time for prayer again', 'Wants to make peace with a friend', ''];

/** Two years of confessions of about half the grown-ups, some of them overdue, and a short queue for today. */
export function addConfessions({ store, random, today, church, people }: DemoWorld): void {
  const ChurchServiceId = church.Id;
  const exerciseIds = EXERCISES.map((Exercise) => store.add(spiritualExercises, { ChurchServiceId, Exercise }).Id);
  const regulars = people.filter((person) => ageOn(today, person.Birthdate!) >= 14 && random.chance(0.5));
  for (const person of regulars) {
    const [rhythm, latest] = [random.integer(45, 90), random.integer(1, 110)];
    // Runs from the oldest confession to the newest. With a rhythm of 60, the latest 20 days ago
    // and two earlier ones, it visits 140, 80 and 20; the last may set its next date 40 days
    // ahead. If the latest is longer ago than the rhythm, that date has passed.
    for (let ago = latest + rhythm * random.integer(0, 7); ago >= latest; ago -= rhythm) {
      store.add(confessions, {
        ChurchServiceId,
        MemberId: person.Id,
        ConfessionDate: dayText(daysFrom(today, -ago)),
        Notes: random.pick(NOTES),
        ExerciseIds: exerciseIds.filter(() => random.chance(0.2)),
        NextConfessionDate: random.chance(0.8) ? dayText(daysFrom(today, rhythm - ago)) : null,
        RemindedOf: null,
      });
    }
  }

  const minutesAgo = (minutes: number) => momentText(new Date(today.getTime() - minutes * 60_000));
  const queue = [
    { AppointmentOn: null, ArrivedOn: minutesAgo(25) },
    { AppointmentOn: null, ArrivedOn: minutesAgo(10) },
    { AppointmentOn: `${dayText(today)}T18:30:00`, ArrivedOn: null },
    { AppointmentOn: `${dayText(daysFrom(today, 3))}T17:00:00`, ArrivedOn: null },
  ];
  // The position in the list is also the rank. With fewer regulars than places, the queue is just
  // shorter.
  regulars.slice(0, queue.length).forEach(({ Id }, Rank) => {
    store.add(waitingEntries, { ChurchServiceId, MemberId: Id, TypedName: '', Rank, ...queue[Rank] });
  });
}
