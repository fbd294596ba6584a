/*
 * Adds the same set of notes to a regular selection of people, written in the name of the owner,
 * and leaves one person in the last parish waiting for approval. The owner's user must exist, and
 * the last parish must already have somebody whose home church it is.
 */
import { notes } from '../people/notes';
import { people } from '../people/records';
import type { DemoWorld } from './demo';

const DAY = 24 * 60 * 60 * 1000;
const EVERY = 12;

const NOTES: [note: string, daysAgo: number, isPrivate: boolean][] = [
  ['Moved here last spring and would like to meet other families.', 140, false],
  ['Can drive the minibus on Sundays.\nBest reached in the evening.', 45, false],
  ['Asked for prayers before an operation. Ask how it went.', 6, true],
];

/** Staff keep notes on some people. In a parish of the diocese somebody waits to be let into the member area. */
export function addPersonNotes({ store, today, church, parishes, users, people: everybody }: DemoWorld): void {
  // Picks the people at 1, 13, 25 and so on, each of whom gets all the notes.
  for (const person of everybody.filter((_, index) => index % EVERY === 1)) {
    for (const [Note, daysAgo, IsPrivate] of NOTES) {
      const LastModifiedOn = new Date(today.getTime() - daysAgo * DAY).toISOString();
      store.add(notes, {
        ChurchServiceId: church.Id,
        MemberId: person.Id,
        Note,
        IsPrivate,
        CreatedById: users.owner!.MemberId,
        LastModifiedOn,
      });
    }
  }
  // Searches the whole store, not just the people of the main church, and takes the last match.
  const waiting = store.all(people).findLast(({ HomeChurchId }) => HomeChurchId === parishes.at(-1)!.Id)!;
  store.save(people, { ...waiting, IsPendingApproval: true });
}
