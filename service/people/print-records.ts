import { BirthdateFormat, BulkOperationType } from '@app/core/enums/enums';
import type { MemberPrintDto } from '@app/people/export/member-print-dto';
import { dateFormats } from '../admin/application-settings';
import { envelopes } from '../contributions/records';
import { mayKeepEnvelopes } from '../contributions/rights';
import { Bare } from '../framework/answer';
import { Call } from '../framework/call';
import { ageOn, writtenDay } from '../framework/days';
import { unpaged } from '../framework/lists';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { shownPhoto } from '../shared/photo';
import { placeLine } from './address-text';
import { Entry, familyEntries, singleEntries } from './family-entries';
import { SystemField } from './field-parts';
import { readableFields } from './member-fields';
import { argumentsOf, Chosen, PeopleRequest } from './people-request';
import { HomeAddress, Person } from './records';

const printOptions = is.record({
  groupByFamily: is.flag,
  /** Name tags are printed from the same list. */
  isDirectory: is.flag,
  familyNameFormat: is.integer(),
  birthdateFormat: is.integer(),
  sortByZipCode: is.flag,
  includeEnvelopNumber: is.flag,
});

type PrintOptions = is.Output<typeof printOptions>;

const YEARS: Text = {
  en: '{age} years old',
  ar: '{age, plural, one{سنة واحدة} two{سنتان} few{# سنوات} many{# سنة} other{# سنة}}',
};

/** The people or families as the client's printed pages show them. Labels are for those who have an address. */
export function printRecords(call: Call, chosen: Chosen, request: Partial<PeopleRequest>): Bare {
  const options = argumentsOf(request, printOptions);
  const { birthdateFormat, familyNameFormat } = options;
  const isReadable = readableFields(call);
  const isShown = !!birthdateFormat && isReadable('BirthDate');
  const birthday = ({ Birthdate }: Readonly<Person>) =>
    isShown && Birthdate ? ` (${birthdayText(call, Birthdate, birthdateFormat)})` : '';
  const isListed = (person: Readonly<Person>) => !options.isDirectory || !person.UnsubscribeFromMemberDirectory;
  const listed = chosen.filter(isListed);
  let entries = options.groupByFamily
    ? familyEntries(call, listed, familyNameFormat, birthday, isListed)
    : singleEntries(call, listed, birthday);
  if (options.isDirectory && options.groupByFamily) entries.sort(byFamilyName);
  if (request.OperationType === BulkOperationType.MailingLabels)
    entries = entries.filter(({ person }) => isReadable('AddressLine') && person.Address.AddressLine);
  if (options.sortByZipCode && isReadable('ZipCode'))
    entries.sort((a, b) => a.person.Address.ZipCode.localeCompare(b.person.Address.ZipCode));
  return new Bare(unpaged(entries.map(toRecord(call, options))));
}

function byFamilyName({ person: a }: Entry, { person: b }: Entry): number {
  return a.Name.SecondName.localeCompare(b.Name.SecondName) || a.Name.FirstName.localeCompare(b.Name.FirstName);
}

function toRecord(call: Call, { includeEnvelopNumber }: Partial<PrintOptions>) {
  const shown = includeEnvelopNumber && mayKeepEnvelopes(call) ? call.records(envelopes) : [];
  const envelopeOf = new Map(shown.map((one) => [one.MemberId, one.EnvelopeNumber]));
  const { churchService: service } = call;
  const isReadable = readableFields(call);
  return ({ person, spouse, others, name }: Entry): MemberPrintDto => {
    return {
      Id: person.Id,
      Name: name,
      PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
      ...(isReadable('Email') && { Email: person.Email, SpouseEmail: spouse?.Email ?? '' }),
      ...(isReadable('Mobile') && { Mobile: person.Mobile ?? '', SpouseMobile: spouse?.Mobile ?? '' }),
      ...(isReadable('AddressLine') && addressLines(call, person.Address, isReadable)),
      HomePhone: isReadable('Telephone') ? (person.Telephone ?? '') : '',
      EnvelopeNumber: envelopeOf.get(person.Id) ?? envelopeOf.get(spouse?.Id ?? 0),
      Children: others,
      Birthdate: isReadable('BirthDate') ? person.Birthdate : null,
      MarriageDate: isReadable('MarriageDate') ? person.MarriageDate : null,
      ServiceName: service.Name,
      ServiceLogoPath: service.PhotoPath,
    };
  };
}

function addressLines(call: Call, address: HomeAddress, isReadable: (field: SystemField) => boolean) {
  return {
    AddressPart1: address.AddressLine,
    AddressLine2: [isReadable('Building') && address.Building, isReadable('Floor') && address.Floor].filter(Boolean).join(', '),
    Apartment: isReadable('Flat') ? address.Flat : '',
    AddressPart2: placeLine(call, address, isReadable),
  };
}

function birthdayText(call: Call, day: string, format: BirthdateFormat): string {
  if (format === BirthdateFormat.Age) return call.say(YEARS, { age: ageOn(call.now, day) });
  if (format === BirthdateFormat.FullDate) return writtenDay(day, dateFormats[call.churchService.DateFormatMode]);
  // As the client's list of formats shows it, in every language.
  return `${day.slice(8)} ${new Date(`${day}T00:00`).toLocaleDateString(call.language || 'en', { month: 'short' })}`;
}
