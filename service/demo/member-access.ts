/*
 * Sets up what members see and ask for in member access: the text of the church, who is told of
 * registrations, and requests that wait for approval. A request is a person with a pending mark,
 * plus a user if there is an email. These people go to the store alone, not into `world.people`.
 */
import { FamilyRole, Gender } from '@app/core/enums/enums';
import { memberRole } from '../account/access';
import { addUser } from '../account/new-user';
import { NO_PASSWORD } from '../account/passwords';
import { users } from '../account/records';
import { daysFrom } from '../framework/days';
import { accessSettingsOf, changeChurchInfo, saveAccessSettings } from '../member/church-info';
import { hasAccount } from '../member/requests';
import { emptyPerson } from '../people/new-person';
import { families, people, Person } from '../people/records';
import type { DemoWorld } from './demo';

const { Male, Female } = Gender;

/** The church's welcome, and three requests: a family, somebody alone, and somebody whom the church seems to know. */
export function addMemberAccess(world: DemoWorld): void {
  const { store, today, church } = world;
  changeChurchInfo(store, church.Id, {
    Bio: '<p>It is good to have you with us. We meet on Sundays at 10:00, and there is coffee in the hall afterwards.</p>',
  });
  // Finds one of the demo accounts by its name; if it is missing, the list is empty and nobody is
  // selected.
  const SelectedUsersForRegistrationNotifications = store
    .all(users)
    .filter(({ UserName }) => UserName === 'admin@demo.church')
    .map(({ Id }) => Id);
  // Starts from the present settings, so that the others are kept.
  saveAccessSettings(store, church.Id, { ...accessSettingsOf(store, church.Id), SelectedUsersForRegistrationNotifications });

  const add = (FirstName: string, SecondName: string, daysAgo: number, parts: Partial<Person>) => {
    // The empty person supplies what the parts leave out. Name, date and pending mark are set
    // last, so the parts can't override them.
    const empty = emptyPerson(store, church);
    const CreatedOn = daysFrom(today, -daysAgo).toISOString();
    const Name = { ...empty.Name, FirstName, SecondName };
    const { Id: MemberId, Email } = store.add(people, { ...empty, ...parts, Name, CreatedOn, IsPendingApproval: true });
    if (Email) addUser(store, { UserName: Email, Email, PasswordHash: NO_PASSWORD, MemberId }, church, memberRole(store, church));
  };

  // Both Lindqvists share this id, which makes them one family. Ingrid has no email and so gets no
  // user.
  const FamilyId = store.add(families, { AccountId: church.Id }).Id;
  add('Tobias', 'Lindqvist', 4, {
    Gender: Male,
    Email: 'tobias.lindqvist@example.org',
    FamilyId,
    FamilyRole: FamilyRole.Primary,
  });
  add('Ingrid', 'Lindqvist', 4, { Gender: Female, FamilyId, FamilyRole: FamilyRole.Spouse });
  add('Priya', 'Varghese', 2, { Gender: Female, Email: 'priya.varghese@example.org' });

  const isUser = hasAccount(store);
  // Takes the last person with a mobile number and no account. The request repeats the name,
  // gender and number but has another email, so it resembles the known record without being linked
  // to it. If nobody fits, this request is left out.
  const known = world.people.findLast((person) => person.Mobile && !isUser(person));
  if (known)
    add(known.Name.FirstName, known.Name.SecondName, 1, {
      Gender: known.Gender,
      Mobile: known.Mobile,
      Email: 'at.home@example.org',
    });
}
