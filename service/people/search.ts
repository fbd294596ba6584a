import { SpellingUtility, typedTest } from '@app/core/utilities/spelling.utility';
import { StringUtility } from '@app/core/utilities/string.utility';
import { ChurchService } from '../admin/records';
import { SystemField } from './field-parts';
import { fullName } from './names';
import { Person } from './records';

const spelling = new SpellingUtility();
const strings = new StringUtility();
const byLetters = new Intl.Collator();

/** Cleaning a name takes longer than comparing it, so it is done once for a stored record, as its church service writes it. */
const cleaned = new WeakMap<Readonly<ChurchService>, WeakMap<Readonly<Person>, string>>();

/** The person's name without the differences that typing makes. */
export function cleanName(person: Readonly<Person>, service: Readonly<ChurchService>): string {
  let names = cleaned.get(service);
  if (!names) cleaned.set(service, (names = new WeakMap()));
  const known = names.get(person);
  if (known !== undefined) return known;
  const name = spelling.sentenceCorrector(fullName(person.Name, service));
  names.set(person, name);
  return name;
}

/** The order of the people list. */
export function byName(service: Readonly<ChurchService>): (a: Readonly<Person>, b: Readonly<Person>) => number {
  return (a, b) => byLetters.compare(cleanName(a, service), cleanName(b, service));
}

/** The order of `byName` for a whole church: each name is looked up once, not at every comparison. */
export function inNameOrder(persons: readonly Readonly<Person>[], service: Readonly<ChurchService>): Readonly<Person>[] {
  const namesakes = Map.groupBy(persons, (person) => cleanName(person, service));
  return [...namesakes.keys()].sort(byLetters.compare).flatMap((name) => namesakes.get(name)!);
}

export function cleanText(text: string): string {
  return spelling.sentenceCorrector(text).trim();
}

/** Finds what stands in a report of people as the people list would find it. */
export function textTest(text: string): (name: string, mobile: string, email: string) => boolean {
  const clean = cleanText(text);
  const isNamed = typedTest(clean);
  return (name, mobile, email) =>
    !clean ||
    isNamed(cleanText(name)) ||
    strings.isMobileNumberContainsText(mobile, clean) ||
    email.toLowerCase().includes(clean);
}

/**
 * Finds by name, national id, mobile number and e-mail, exactly as the people page does with a list that it holds.
 * That list lacks the fields that aren't readable, so they find nobody here either.
 */
export function searchTest(
  text: string,
  service: Readonly<ChurchService>,
  isReadable: (field: SystemField) => boolean = () => true,
): (person: Readonly<Person>) => boolean {
  const typed = text.trim();
  if (!typed) return () => true;
  const clean = cleanText(typed);
  const isNamed = typedTest(clean);
  return (person) =>
    isNamed(cleanName(person, service)) ||
    (isReadable('SSN') && person.SSN.toLowerCase() === clean) ||
    (isReadable('Mobile') && strings.isMobileNumberContainsText(person.Mobile, clean)) ||
    (isReadable('Email') && person.Email.toLowerCase().includes(clean));
}
