import { FamilyNameFormat, FamilyRole } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { familiesOf } from './family';
import { fullName } from './names';
import { Chosen } from './people-request';
import { Person } from './records';

/** One person of a printed or exported list, or a family under the one who stands for it. */
export interface Entry {
  person: Readonly<Person>;
  name: string;
  spouse?: Readonly<Person>;
  /** The children's names. */
  children: string[];
}

export function singleEntries({ churchService }: Call, chosen: Chosen): Entry[] {
  return chosen.map((person) => ({ person, name: fullName(person.Name, churchService), children: [] }));
}

/** Each family of the people chosen once; who has none stands alone. */
export function familyEntries(call: Call, chosen: Chosen, format = FamilyNameFormat.PrimaryFirstSpouseFirstLast): Entry[] {
  const families = familiesOf(
    call,
    chosen.map((person) => person.FamilyId).filter((id) => id !== null),
  );
  return chosen.flatMap((chosenPerson) => {
    if (!chosenPerson.FamilyId) return singleEntries(call, [chosenPerson]);
    const relatives = families.get(chosenPerson.FamilyId);
    if (!relatives) return [];
    families.delete(chosenPerson.FamilyId);
    const family = relatives.filter((person) => !person.IsArchived || person === chosenPerson);
    const person = family.find((one) => one.FamilyRole === FamilyRole.Primary) ?? chosenPerson;
    const spouse = family.find((one) => one.FamilyRole === FamilyRole.Spouse && one !== person);
    const children = family
      .filter((one) => one.FamilyRole === FamilyRole.Child && one !== person)
      .map((one) => one.Name.FirstName);
    return { person, spouse, children, name: familyName(person, spouse, format) };
  });
}

function familyName({ Name }: Readonly<Person>, spouse: Readonly<Person> | undefined, format: FamilyNameFormat): string {
  const firstNames = [Name.FirstName, spouse?.Name.FirstName].filter(Boolean).join(' & ');
  return format === FamilyNameFormat.LastPrimaryFirstSpouseFirst
    ? `${Name.SecondName}, ${firstNames}`
    : `${firstNames} ${Name.SecondName}`;
}
