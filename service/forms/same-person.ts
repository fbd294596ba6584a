import { plainText } from '@app/core/utilities/spelling.utility';
import type { Guest } from '../communication/addressees';
import { Call } from '../framework/call';
import { isKnownEmail } from '../people/entered-email';
import { readableFields } from '../people/member-fields';
import { areAccentsAlike } from '../people/names';
import { people, Person } from '../people/records';
import { isInScope } from '../people/scope';

const writtenName = (first: string, last: string) => `${first} ${last}`.trim().toLowerCase();
const nameKey = (first: string, last: string) => plainText(writtenName(first, last));
/** The last digits only: one writes the country's code and another doesn't. */
const phoneKey = (phone: string | null) => (phone ?? '').replace(/\D/g, '').slice(-9);

/** Finds among the caller's people the one whom a submission's answers describe. */
export class SamePersonFinder {
  private readonly everybody: Readonly<Person>[];
  private readonly byName: Map<string, Readonly<Person>[]>;
  private readonly isReadable: ReturnType<typeof readableFields>;

  constructor(private readonly call: Call) {
    this.isReadable = readableFields(call);
    // Anybody can register under any name, and would be handed the answers and bookings of another.
    this.everybody = call.store
      .all(people)
      .filter((one) => !one.IsDeleted && !one.IsPendingApproval && isInScope(one, call.access!))
      // A father of the same name may have died, or somebody who is back has an older record.
      .sort((a, b) => Number(a.IsArchived) - Number(b.IsArchived));
    this.byName = Map.groupBy(this.everybody, ({ Name }) => nameKey(Name.FirstName, Name.SecondName));
  }

  add(person: Readonly<Person>): void {
    const key = nameKey(person.Name.FirstName, person.Name.SecondName);
    this.byName.set(key, [...(this.byName.get(key) ?? []), person]);
  }

  /** The same name, and the same e-mail address or mobile, as the office has entered or the member confirmed it. */
  certain(guest: Guest): Readonly<Person> | undefined {
    const found = this.namesakes(guest).filter((person) => this.isReachedAlike(person, guest));
    const name = writtenName(guest.FirstName, guest.LastName);
    // An accent may tell two relatives apart, such as Dung and Dũng.
    return found.find(({ Name }) => writtenName(Name.FirstName, Name.SecondName) === name) ?? found[0];
  }

  /** Relatives share addresses and numbers, so these decide alone only where no name was given. */
  likely(guest: Guest): Readonly<Person> | undefined {
    const hasName = guest.FirstName || guest.LastName;
    const candidates = hasName ? this.namesakes(guest) : this.everybody.filter((one) => this.isReachedAlike(one, guest));
    return this.certain(guest) ?? (candidates.length === 1 ? candidates[0] : undefined);
  }

  private namesakes({ FirstName, LastName }: Guest): Readonly<Person>[] {
    return (this.byName.get(nameKey(FirstName, LastName)) ?? []).filter(({ Name }) =>
      areAccentsAlike(`${FirstName} ${LastName}`, `${Name.FirstName} ${Name.SecondName}`),
    );
  }

  private isReachedAlike(person: Readonly<Person>, { Email, Mobile }: Guest): boolean {
    const hasEmail = Email && this.isReadable('Email') && Email.toLowerCase() === person.Email.toLowerCase();
    if (hasEmail && isKnownEmail(this.call.store, person)) return true;
    const hasMobile = !!phoneKey(Mobile) && this.isReadable('Mobile') && phoneKey(Mobile) === phoneKey(person.Mobile);
    return hasMobile && person.Mobile !== person.ClaimedMobile;
  }
}
