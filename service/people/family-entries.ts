import { FamilyNameFormat, FamilyRole } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { familiesOf, withHome } from './family';
import { fullName } from './names';
import { Chosen } from './people-request';
import { Person } from './records';

/** One person of a printed or exported list, or a family under the one who stands for it. */
export interface Entry {
  person: Readonly<Person>;
  name: string;
  spouse?: Readonly<Person>;
  /** The names of the others, such as the children. */
  others: string[];
}

/** Stands behind each person's own name, for example their birthday. */
type Remark = (person: Readonly<Person>) => string;
const NO_REMARK: Remark = () => '';

export function singleEntries({ churchService }: Call, chosen: Chosen, remark = NO_REMARK): Entry[] {
  return chosen.map((person) => ({ person, name: fullName(person.Name, churchService) + remark(person), others: [] }));
}

/** Each family of the people chosen once; who has none stands alone. */
export function familyEntries(
  call: Call,
  chosen: Chosen,
  format = FamilyNameFormat.PrimaryFirstSpouseFirstLast,
  remark = NO_REMARK,
  isListed: (person: Readonly<Person>) => boolean = () => true,
): Entry[] {
  const called = (person: Readonly<Person>) => person.Name.FirstName + remark(person);
  const families = familiesOf(
    call,
    chosen.map((person) => person.FamilyId).filter((id) => id !== null),
  );
  const isChosen = new Set(chosen);
  return chosen.flatMap((chosenPerson) => {
    const relatives = families.get(chosenPerson.FamilyId ?? 0);
    if (!chosenPerson.FamilyId || relatives?.length === 1) return singleEntries(call, [chosenPerson], remark);
    if (!relatives) return [];
    families.delete(chosenPerson.FamilyId);
    const family = relatives.filter((person) => isListed(person) && (!person.IsArchived || isChosen.has(person)));
    const inRole = (role: FamilyRole) => family.find((one) => one.FamilyRole === role);
    // The one who stays behind stands for the family, not a child.
    const person = inRole(FamilyRole.Primary) ?? inRole(FamilyRole.Spouse) ?? chosenPerson;
    const spouse = family.find((one) => one.FamilyRole === FamilyRole.Spouse && one !== person);
    const others = family.filter((one) => one !== person && one !== spouse).map(called);
    const parents = [person, spouse].flatMap((one) => (one ? called(one) : [])).filter(Boolean);
    const name = familyName(parents.join(' & '), person.Name.SecondName, format);
    return { person: withHome(person, family), spouse, others, name };
  });
}

function familyName(firstNames: string, lastName: string, format: FamilyNameFormat): string {
  return format === FamilyNameFormat.LastPrimaryFirstSpouseFirst ? `${lastName}, ${firstNames}` : `${firstNames} ${lastName}`;
}
