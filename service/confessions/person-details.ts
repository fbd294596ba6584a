import { Call } from '../framework/call';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { Person } from '../people/records';
import { shownPhoto } from '../shared/photo';

/** Gives the function that says what the caller may see of a person in a row. */
export function personDetails(call: Call) {
  const isReadable = readableFields(call);
  return (person: Readonly<Person>) => ({
    Name: fullName(person.Name, call.churchService),
    PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
    Mobile: isReadable('Mobile') ? person.Mobile : null,
    Email: isReadable('Email') ? person.Email : '',
    Birthdate: isReadable('BirthDate') ? person.Birthdate : null,
  });
}
