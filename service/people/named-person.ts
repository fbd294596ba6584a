import { Call } from '../framework/call';
import { enteredEmail } from './entered-email';
import { emptyPerson } from './new-person';
import { people, Person } from './records';

/** Stores somebody whose name is known only as one text; its last word is taken for the family name. */
export function addNamedPerson(call: Call, name: string, known: Partial<Omit<Person, 'Id'>>): Person {
  const words = name.trim().split(/\s+/);
  const SecondName = words.length > 1 ? words.pop()! : '';
  const empty = emptyPerson(call.store, call.churchService);
  return call.store.add(people, {
    ...empty,
    Name: { ...empty.Name, FirstName: words.join(' '), SecondName },
    CreatedById: call.user.MemberId,
    LastModifiedById: call.user.MemberId,
    ...known,
    ...enteredEmail(call, known.Email ?? ''),
  });
}
