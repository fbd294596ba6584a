import { Address } from '@app/core/constants/fields';
import { MemberNameDisplayMode } from '@app/core/enums/enums';
import { ChurchService } from '../admin/records';
import type { Call } from '../framework/call';
import { people, PersonName } from './records';

const joined = (...parts: string[]): string => parts.filter(Boolean).join(' ');

const isChinese = (...parts: string[]): boolean => /^\p{Script=Han}+$/u.test(parts.join(''));

/**
 * The name as the church service displays it. In Egypt it is a chain of forefathers. Chinese characters stand in the
 * service's order without a blank or a comma.
 */
export function fullName(person: Readonly<PersonName>, service: Readonly<ChurchService>): string {
  const { FirstName, SecondName, ThirdName, FourthName } = person;
  if (service.CountryId === Address.egyptCountryId) return joined(FirstName, SecondName, ThirdName, FourthName);
  const orders: Record<MemberNameDisplayMode, string> = {
    [MemberNameDisplayMode.FirstLast]: joined(FirstName, ThirdName, SecondName),
    [MemberNameDisplayMode.LastFirst]: [SecondName, FirstName].filter(Boolean).join(', '),
    [MemberNameDisplayMode.LastFirstMiddle]: [SecondName, joined(FirstName, ThirdName)].filter(Boolean).join(', '),
  };
  const name = orders[service.MemberNameDisplayMode];
  const written = isChinese(FirstName, SecondName, ThirdName) ? name.replace(/[ ,]/g, '') : name;
  return joined(written, service.EnableNativeName ? FourthName : '');
}

/** Empty for nobody, and for somebody who is gone. */
export function nameById({ store, churchService }: Call, id: number | null | undefined): string {
  const person = store.get(people, id);
  return person ? fullName(person.Name, churchService) : '';
}

/** The letters with accents: "Hùng Nguyễn" has "ùễ". */
export function accentsOf(name: string): string {
  const letters = name.toLowerCase().normalize('NFD');
  return [...letters.matchAll(/đ|\p{L}[\u0300-\u036F]+/gu)].join('');
}

/** Many leave accents out. Where both names have some, these tell people apart: "Hùng" isn't "Hưng". */
export function areAccentsAlike(one: string, other: string): boolean {
  const [own, others] = [accentsOf(one), accentsOf(other)];
  return !own || !others || own === others;
}

/** Arabic words would turn the groups of digits round in the number that follows them. */
export function isolated(text: string): string {
  return text && `\u2068${text}\u2069`;
}
