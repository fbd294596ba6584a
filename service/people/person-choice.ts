import { Call } from '../framework/call';
import { relativesOf, roleText } from './family';
import { readableFields } from './member-fields';
import { fullName, isolated } from './names';
import { Person } from './records';

/** Father and son may have one name, and one number: then it says which of them is meant. */
export function nameInFamily(call: Call, person: Readonly<Person>): string {
  const name = fullName(person.Name, call.churchService);
  const isNamesake = (one: Readonly<Person>) => one.Id !== person.Id && fullName(one.Name, call.churchService) === name;
  const isTwice = relativesOf(call, person.FamilyId).some(isNamesake);
  const role = isTwice && readableFields(call)('FamilyMember') && roleText(call, person);
  return role ? `${name} (${role})` : name;
}

/** A line of a list to choose from. Its longer text tells apart people of one name, where the caller may read it and sees them. */
export function personChoice(call: Call, person: Readonly<Person>, service = call.churchService) {
  const Value = fullName(person.Name, service);
  const isSeen = service === call.churchService && !!call.findPerson(person.Id);
  if (!isSeen) return { Key: person.Id, Value, Description: Value };
  const isReadable = readableFields(call);
  const reach = (isReadable('Mobile') && person.Mobile) || (isReadable('Email') && person.Email);
  const name = nameInFamily(call, person);
  return { Key: person.Id, Value, Description: reach ? `${name} (${isolated(reach)})` : name };
}
