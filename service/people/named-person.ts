import { Call } from '../framework/call';
import { newcomersEmail } from './entered-email';
import { emptyPerson } from './new-person';
import { people, Person } from './records';

/** Its last word, with what is written small before that one: "Vreni von der Mark". */
const FAMILY_NAME = /\s((?:\p{Ll}\S*\s)*\P{Ll}\S*|\S+)$/u;

/** What may follow a name after a comma without being a first name; "Sr. Mary" is one. */
const ADDITION = /^(jr|sr|ii|iii|iv|m\.?d|ph\.?d|inc|llc|ltd)\.?$/i;

/** Other programs write "Quill, Edith". */
export function firstNameFirst(name: string): string {
  const [first, second, ...more] = name
    .split(',')
    .map((part) => part.trim().replace(/\s+/g, ' '))
    .filter(Boolean);
  if (!second) return first ?? '';
  return (ADDITION.test(second) ? [first, second, ...more] : [second, first, ...more]).join(' ');
}

/** Stores somebody whose name is known only as one text. */
export function addNamedPerson(call: Call, name: string, known: Partial<Omit<Person, 'Id'>>): Person {
  const written = name.trim().replace(/\s+/g, ' ');
  const SecondName = FAMILY_NAME.exec(written)?.[1] ?? '';
  const FirstName = written.slice(0, written.length - SecondName.length).trimEnd();
  const empty = emptyPerson(call.store, call.churchService);
  return call.store.add(people, {
    ...empty,
    Name: { ...empty.Name, FirstName, SecondName },
    CreatedById: call.user.MemberId,
    LastModifiedById: call.user.MemberId,
    ...known,
    ...newcomersEmail(call, known.Email ?? ''),
  });
}
