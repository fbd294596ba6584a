import { plainText } from '@app/core/utilities/spelling.utility';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { readableFieldsOf } from '../people/member-fields';
import { firstNameFirst } from '../people/named-person';
import { accentsOf, fullName } from '../people/names';
import { people, Person } from '../people/records';
import { phoneKey, plainDigits } from './cells';
import { Fault } from './sheet';

const texts = {
  unknown: { en: '"{name}" was not found.', ar: 'لم يتم العثور على "{name}".' },
  nobody: { en: 'It names nobody.', ar: 'لا يوجد اسم.' },
  several: { en: 'Several people answer to "{name}".', ar: 'يوجد أكثر من شخص يطابق "{name}".' },
} satisfies Record<string, Text>;

/** What a file says about a person; any of it may be empty. */
export interface Named {
  name: string;
  id?: string;
  email?: string;
  mobile?: string;
}

/** A phone writes O’Brien where a keyboard writes O'Brien. */
const plainKey = (name: string): string => plainText(firstNameFirst(name));

export const nameKey = (name: string): string => plainKey(name) + accentsOf(firstNameFirst(name));

/** Whether two of one name are two people: both have an e-mail address or both a mobile number, and none of these agrees. */
export function areToldApart(a: Omit<Named, 'name'>, b: Omit<Named, 'name'>): boolean {
  const pairs = [
    [a.email?.toLowerCase(), b.email?.toLowerCase()],
    [phoneKey(a.mobile), phoneKey(b.mobile)],
  ].filter(([one, other]) => one && other);
  return pairs.length > 0 && pairs.every(([one, other]) => one !== other);
}

export const severalCalled = (name: string): Fault => new Fault(texts.several, { name });

/** The people and contacts whom the caller sees, to be found by what a file says of them. */
export class Directory {
  readonly everybody: Readonly<Person>[];
  private readonly byName: Map<string, Readonly<Person>[]>;
  private readonly byPlainName: Map<string, Readonly<Person>[]>;
  private readonly byEmail: Map<string, Readonly<Person>[]>;
  private readonly byMobile: Map<string, Readonly<Person>[]>;
  private readonly isReadable: ReturnType<typeof readableFieldsOf>;

  constructor(private readonly call: Call) {
    this.isReadable = readableFieldsOf(call);
    this.everybody = call.store.all(people).filter(({ Id, IsPendingApproval }) => !IsPendingApproval && call.findPerson(Id));
    this.byEmail = Map.groupBy(this.everybody, (person) => this.reachOf(person).Email.toLowerCase());
    this.byMobile = Map.groupBy(this.everybody, (person) => phoneKey(this.reachOf(person).Mobile));
    this.byName = this.groupBy(nameKey);
    this.byPlainName = this.groupBy(plainKey);
  }

  nameOf({ Name }: Readonly<Person>): string {
    return fullName(Name, this.call.churchService);
  }

  /** The person's addresses and numbers that the caller may read: a file that names thousands would find out the others. */
  reachOf(person: Readonly<Person>): Pick<Person, 'Email' | 'Mobile' | 'Telephone'> {
    return {
      Email: this.isReadable(person, 'Email') ? person.Email : '',
      Mobile: this.isReadable(person, 'Mobile') ? person.Mobile : null,
      Telephone: this.isReadable(person, 'Telephone') ? person.Telephone : null,
    };
  }

  /** The rows of a template. */
  sorted(chosen: Readonly<Person>[]): [id: number, name: string][] {
    return chosen.map((person): [number, string] => [person.Id, this.nameOf(person)]).sort((a, b) => a[1].localeCompare(b[1]));
  }

  /** Many a list has no accents. Where both names have some, these tell people apart: "Hùng" isn't "Hưng". */
  called(name: string): Readonly<Person>[] {
    const [key, plain] = [nameKey(name), plainKey(name)];
    return this.byName.get(key) ?? (key === plain ? this.byPlainName : this.byName).get(plain) ?? [];
  }

  /** Relatives share an e-mail address and a mobile number, so beside a name these only tell namesakes apart. */
  candidates({ name, id = '', email = '', mobile = '' }: Named): Readonly<Person>[] {
    const called = this.called(name);
    const numbered = this.call.findPerson(Number(plainDigits(id)));
    // Another program's numbers are other people's here.
    if (numbered && (!name || called.includes(numbered))) return [numbered];
    const withEmail = (email && this.byEmail.get(email.toLowerCase())) || [];
    const withMobile = (phoneKey(mobile) && this.byMobile.get(phoneKey(mobile))) || [];
    return [withEmail, withMobile].reduce(
      (left, fitting) => {
        const both = left.filter((person) => fitting.includes(person));
        return both.length ? both : left;
      },
      name ? called : [...new Set([...withEmail, ...withMobile])],
    );
  }

  find(named: Named): Readonly<Person> | Fault {
    const found = this.candidates(named);
    const name = named.name || named.email || named.mobile || named.id;
    if (!name) return new Fault(texts.nobody);
    return found.length > 1 ? severalCalled(name) : (found[0] ?? new Fault(texts.unknown, { name }));
  }

  private groupBy(keyOf: (name: string) => string): Map<string, Readonly<Person>[]> {
    const groups = new Map<string, Readonly<Person>[]>();
    for (const person of this.everybody)
      for (const key of new Set(this.namesOf(person).map(keyOf)))
        if (key && !groups.get(key)?.push(person)) groups.set(key, [person]);
    return groups;
  }

  private namesOf(person: Readonly<Person>): string[] {
    const { FirstName, SecondName, ThirdName, FourthName } = person.Name;
    return [
      this.nameOf(person),
      `${FirstName} ${SecondName}`,
      `${FirstName} ${ThirdName} ${SecondName}`,
      `${FirstName} ${SecondName} ${ThirdName} ${FourthName}`,
      this.call.churchService.EnableNativeName ? FourthName : '',
    ];
  }
}
