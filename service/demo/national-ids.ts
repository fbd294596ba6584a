import { people } from '../people/records';
import type { DemoWorld } from './demo';

const EVERY = 10;

/** Some people told the church their national id number, which begins with their century and birthday. */
export function addNationalIds({ store, people: everybody }: DemoWorld): void {
  everybody.forEach(({ Id }, index) => {
    const person = store.get(people, Id)!;
    if (index % EVERY !== 0 || !person.Birthdate) return;
    const century = person.Birthdate.startsWith('19') ? 2 : 3;
    const birthday = person.Birthdate.slice(2).replaceAll('-', '');
    store.save(people, { ...person, SSN: `${century}${birthday}88${String(index).padStart(5, '0')}` });
  });
}
