import { Call } from '../framework/call';
import { readableFields } from './member-fields';
import { fullName } from './names';
import { Person } from './records';

/** A line of a list to choose from. Its longer text tells apart people of one name, where the caller may read it and sees them. */
export function personChoice(call: Call, person: Readonly<Person>, service = call.churchService) {
  const Value = fullName(person.Name, service);
  const isReadable = service === call.churchService && call.findPerson(person.Id) ? readableFields(call) : () => false;
  const reach = (isReadable('Mobile') && person.Mobile) || (isReadable('Email') && person.Email);
  return { Key: person.Id, Value, Description: reach ? `${Value} (${reach})` : Value };
}
