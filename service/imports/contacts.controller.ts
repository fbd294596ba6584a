import type { ImportContactDto, UploadedContacts } from '@app/admin/imports/records/import-records';
import { Constants } from '@app/core/constants/constants';
import { groupChoices } from '../events/choices';
import { isGroupLeader } from '../events/scope';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import { Controller, may, post, postLarge } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { addNamedPerson } from '../people/named-person';
import { people, Person } from '../people/records';
import { recordChanges } from '../people/revisions';
import { photoPath } from '../shared/photo';
import { phoneKey } from './cells';
import { Directory, nameKey } from './directory';
import { UploadShelf } from './uploads';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  nobody: { en: 'Please choose at least one contact.', ar: 'من فضلك اختر جهة اتصال واحدة على الأقل.' },
  noGroup: { en: 'Please choose a group.', ar: 'من فضلك اختر مجموعة.' },
  foreignGroup: { en: 'This group was not found.', ar: 'لم يتم العثور على هذه المجموعة.' },
  imported: { en: 'People imported: {added}.', ar: 'عدد الأشخاص الذين تم استيرادهم: {added}.' },
  someKnown: {
    en: 'People imported: {added}. Already there: {known}.',
    ar: 'عدد الأشخاص الذين تم استيرادهم: {added}. موجودون بالفعل: {known}.',
  },
} satisfies Record<string, Text>;

/** A phone's address book gives its pictures as they were taken: 10 MB, written as data text. */
const LONGEST_PHOTO = 14_000_000;

const sentContact = is.record({
  FullName: is.text(200),
  Email: is.text(),
  Mobile: is.text(50),
  Telephone: is.text(50),
  Birthday: is.text(50),
  PhotoFile: is.orNull(is.text(LONGEST_PHOTO)),
} satisfies is.FieldsOf<ImportContactDto, 'isSelected'>);
type SentContact = is.Output<typeof sentContact>;
type Reach = Pick<Person, 'Mobile' | 'Telephone' | 'Email'>;

const shelf = new UploadShelf<SentContact[]>('contacts');
const mayImport = may(Constructs.Members, Permissions.Import);

export const contactImport: Controller = {
  UploadContacts: postLarge(50, mayImport, (call): UploadedContacts => {
    const contacts = call.read(is.list(sentContact, 20_000)).filter(({ FullName }) => FullName);
    if (!contacts.length) throw new Refusal(texts.nobody);
    shelf.keep(call, contacts);
    return { All: contacts.length };
  }),

  ImportDataFile: post(mayImport, (call) => {
    const GroupIds = chosenGroups(call);
    const contacts = shelf.take(call);
    const directory = new Directory(call);
    const addedByName = new Map<string, Person[]>();
    for (const contact of contacts) {
      const key = nameKey(contact.FullName);
      const namesakes = addedByName.get(key) ?? [];
      const known = [
        ...directory.called(contact.FullName).filter((person) => isSame(directory.reachOf(person), contact)),
        ...namesakes.filter((person) => isSame(person, contact)),
      ];
      // Of several who could be meant, none is put into the groups on a guess.
      if (known.length === 1) joinGroups(call, call.person(known[0].Id), GroupIds);
      if (!known.length) addedByName.set(key, [...namesakes, addContact(call, contact, GroupIds)]);
    }
    const added = [...addedByName.values()].flat().length;
    const values = { added, known: contacts.length - added };
    return new Success(added, { message: values.known ? texts.someKnown : texts.imported, values });
  }),
};

function chosenGroups(call: Call): number[] {
  const ids = [...new Set(call.read(is.record({ GroupsIds: is.ids })).GroupsIds)];
  const offered = new Set(groupChoices(call).map(({ Key }) => Key));
  if (!ids.every((id) => offered.has(id))) throw new Refusal(texts.foreignGroup);
  // A leader would never see the people again.
  if (!ids.length && isGroupLeader(call)) throw new Refusal(texts.noGroup);
  return ids;
}

/** Namesakes are one person when a number or the e-mail address agrees, or when the contact has none to tell them apart. */
function isSame(person: Reach, contact: SentContact): boolean {
  const marksOf = ({ Mobile, Telephone, Email }: Reach) =>
    [phoneKey(Mobile), phoneKey(Telephone), Email.toLowerCase()].filter(Boolean);
  const marks = marksOf(contact);
  return !marks.length || marksOf(person).some((mark) => marks.includes(mark));
}

function addContact(
  call: Call,
  { FullName, Email, Mobile, Telephone, Birthday, PhotoFile }: SentContact,
  GroupIds: number[],
): Person {
  const born = /^\w{3} \w{3} \d\d \d{4}$/.test(Birthday) ? dayText(new Date(Birthday)) : '';
  const person = addNamedPerson(call, FullName, {
    Email: Constants.Regex.emailRegex.test(Email) ? Email : '',
    Mobile: Mobile || null,
    Telephone: Telephone || null,
    // Phones write a year long ago for a birthday without one.
    Birthdate: born >= '1900' && born <= call.today ? born : null,
    PhotoPath: photoPath(call, { PhotoFile }, null) || null,
    GroupIds,
  });
  recordChanges(call, 'create', undefined, person);
  return person;
}

function joinGroups(call: Call, person: Readonly<Person>, groupIds: number[]): void {
  if (groupIds.every((id) => person.GroupIds.includes(id))) return;
  const joined = { ...person, GroupIds: [...new Set([...person.GroupIds, ...groupIds])] };
  call.store.save(people, joined);
  recordChanges(call, 'update', person, joined);
}
