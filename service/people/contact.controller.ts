import { Constants } from '@app/core/constants/constants';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post } from '../framework/method';
import { Text } from '../framework/text';
import { convertToMember, deletePeople } from './list-changes';
import { memberVm, newMemberVm } from './member-record';
import { fullName } from './names';
import { findPerson } from './person-methods';
import { Person } from './records';
import { createPerson, updatePerson } from './save-person';
import { sentPerson } from './sent-person';

const { Constructs, Permissions } = Constants.Security;

const SAVED: Text = { en: 'The contact was saved.', ar: 'تم حفظ جهة الاتصال.' };
const NOT_FOUND: Text = { en: 'This contact was not found.', ar: 'لم يتم العثور على جهة الاتصال هذه.' };

const contacts = (permission: string) => may(Constructs.contacts, permission);

export const contactController: Controller = {
  New: get(contacts(Permissions.Add), (call) => newMemberVm(call)),
  Get: get(contacts(Permissions.Read), shownContact),
  Edit: get(contacts(Permissions.Edit), shownContact),

  Create: post(contacts(Permissions.Add), (call) => {
    const person = createPerson(call, { ...call.read(sentPerson), IsContact: true }, 'contact');
    return new Success({ Key: person.Id, Value: fullName(person.Name, call.churchService) }, { message: SAVED });
  }),

  Update: post(contacts(Permissions.Edit), (call) => {
    const sent = call.read(sentPerson);
    const person = updatePerson(call, sent, existingContact(call, sent.Id ?? 0), 'contact');
    return new Success(fullName(person.Name, call.churchService), { message: SAVED });
  }),

  ConvertContactToMember: post(may(Constructs.Members, Permissions.Add), (call) =>
    convertToMember(call, [existingContact(call)]),
  ),
  Delete: post(contacts(Permissions.Delete), (call) => deletePeople(call, [existingContact(call)])),
};

function shownContact(call: Call) {
  const person = findPerson(call, call.id);
  return person?.IsContact ? memberVm(call, person, 'contact') : newMemberVm(call);
}

function existingContact(call: Call, id = call.id): Readonly<Person> {
  const person = findPerson(call, id);
  if (!person?.IsContact) throw new Refusal(NOT_FOUND);
  return person;
}
