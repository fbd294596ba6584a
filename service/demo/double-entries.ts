import { SocialStatus } from '@app/core/enums/enums';
import { users } from '../account/records';
import { people } from '../people/records';
import type { DemoWorld } from './demo';

const COUNT = 3;

/** Some people were entered a second time, without their family: at the door, or by somebody who didn't look first. */
export function addDoubleEntries({ store, people: everybody }: DemoWorld): void {
  const known = everybody.map(({ Id }) => store.get(people, Id)!);
  const isUser = ({ Id }: { Id: number }) => store.find(users, ({ MemberId }) => MemberId === Id) !== undefined;
  const parents = known.filter((one) => one.FamilyId && one.SocialStatus === SocialStatus.Married && !isUser(one));
  const doubles = known.filter((one) => !one.FamilyId && !isUser(one)).slice(-COUNT);
  doubles.forEach((double, index) => {
    const { Name, Birthdate, Gender } = parents.at(-1 - 2 * index)!;
    store.save(people, { ...double, Name, Birthdate, Gender, PhotoPath: null, Email: '', SSN: '' });
  });
}
