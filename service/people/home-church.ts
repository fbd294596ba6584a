import { Constants } from '@app/core/constants/constants';
import { KeyValue } from '@app/core/data/key-value';
import { FamilyRole, RoleType, ServiceType } from '@app/core/enums/enums';
import type { ChangeHomeChurchRequest } from '@app/people/records/home-church';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { knownName } from '../admin/known-services';
import { churchServices } from '../admin/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { relativesOf } from './family';
import { addedTo, movedTo } from './list-changes';
import { followHome, HomeChurchChange, homeChurchChanges } from './moved-home';
import { nameById } from './names';
import { people, Person } from './records';
import { isInScope } from './scope';

const { Constructs, Permissions } = Constants.Security;

export const homeChurchRequest = is.record({
  NewChurchId: is.id,
  MemberId: is.id,
  Reason: is.text(2000),
  IncludeFamilyMembers: is.flag,
} satisfies is.FieldsOf<ChangeHomeChurchRequest>);

/** How long a member waits before changing the own church again. */
const MONTHS_BETWEEN = 3;

const CHANGED: Text = { en: 'The home church was changed.', ar: 'تم تغيير الكنيسة.' };
const CHANGED_ALONE: Text = {
  en: 'The home church was changed for this person alone. The family stays where it is.',
  ar: 'تم تغيير الكنيسة لهذا الشخص فقط. تبقى الأسرة في كنيستها.',
};
const NOT_OFFERED: Text = { en: 'This church is not offered.', ar: 'هذه الكنيسة غير متاحة.' };
const NO_REASON: Text = { en: 'Please give a reason.', ar: 'من فضلك اذكر السبب.' };

export function lastHomeChurchChange(store: Store, memberId: number): Readonly<HomeChurchChange> | undefined {
  return store.all(homeChurchChanges).findLast((change) => change.MemberId === memberId);
}

export function mayChangeHomeChurch(call: Call, person: Pick<Person, 'Id'>): boolean {
  if (accountOf(call.store, call.churchService).ServiceType !== ServiceType.Diocese) return false;
  if (call.may(Constructs.Members, Permissions.Edit)) return true;
  const last = lastHomeChurchChange(call.store, person.Id);
  const next = new Date(last?.Date ?? 0);
  next.setMonth(next.getMonth() + MONTHS_BETWEEN);
  return call.identity.user?.MemberId === person.Id && next <= call.now;
}

/** The churches of the diocese but the person's own. */
export function availableHomeChurches({ store, churchService }: Call, person: Readonly<Person>): KeyValue<number, string>[] {
  return withDescendants(store, accountOf(store, churchService))
    .filter((service) => service.ServiceType === ServiceType.Church && service.Id !== person.HomeChurchId)
    .map(({ Id, Name }) => ({ Key: Id, Value: Name }));
}

export function changeHomeChurch(call: Call, person: Readonly<Person>, request: is.Output<typeof homeChurchRequest>): Success {
  const { store } = call;
  const churchId = request.NewChurchId;
  const isOffered = availableHomeChurches(call, person).some((church) => church.Key === churchId);
  if (!isOffered || !mayChangeHomeChurch(call, person)) throw new Refusal(NOT_OFFERED);
  if (!request.Reason) throw new Refusal(NO_REASON);
  // A child moves out of the parents' church alone.
  const mayTakeAlong = request.IncludeFamilyMembers && person.FamilyRole !== FamilyRole.Child;
  const family = mayTakeAlong ? relativesOf(call, person.FamilyId) : [];
  const moving = [person, ...family.filter((one) => one.Id !== person.Id && one.HomeChurchId === person.HomeChurchId)];
  const church = store.get(churchServices, churchId)!;
  for (const one of moving) {
    const left = store.get(churchServices, one.HomeChurchId);
    // Who had no church, or whom only the diocese had, leaves nothing.
    const joined =
      left?.ServiceType === ServiceType.Church ? movedTo(call, one, left, church, []) : addedTo(call, one, church, []);
    const after = { ...one, ...joined, HomeChurchId: churchId };
    store.save(people, after);
    followHome(call, one, after, request.Reason);
  }
  return new Success(true, { message: request.IncludeFamilyMembers && !mayTakeAlong ? CHANGED_ALONE : CHANGED });
}

/** One person's changes, the newest first. */
export function homeChurchHistory(call: Call, memberId: number) {
  return shown(call, (change) => change.MemberId === memberId);
}

/** Everybody's changes in the days that the report asks for. */
export function homeChurchReport(call: Call) {
  const { StartDate, EndDate } = call.read(is.record({ StartDate: is.day, EndDate: is.day }));
  const isAsked = (day: string) => (!StartDate || day >= StartDate) && (!EndDate || day <= EndDate);
  const isLeader = call.access!.role.RoleType === RoleType.GroupLeader;
  const isShown = (person: Readonly<Person>) =>
    isLeader ? isInScope(person, call.access!) : person.AccountId === call.accountId;
  const found = shown(call, (change, person) => !!person && isShown(person) && isAsked(dayText(new Date(change.Date))));
  // Somebody who left for another church can't be opened from this one.
  return found.map((row) => ({ ...row, MemberId: call.findPerson(row.MemberId)?.Id ?? 0 }));
}

function shown(call: Call, test: (change: Readonly<HomeChurchChange>, person?: Readonly<Person>) => boolean) {
  const { store } = call;
  const churchName = (id: number, once = '') => (store.get(churchServices, id) ? knownName(call, id) : once);
  return store
    .all(homeChurchChanges)
    .filter((change) => test(change, store.get(people, change.MemberId)))
    .toReversed()
    .map(({ Id, MemberId, Date, ChangedById, FromChurchId, ToChurchId, FromChurch, ToChurch, Reason }) => ({
      Id,
      MemberId,
      MemberName: nameById(call, MemberId),
      Date,
      ChangedById,
      ChangedByName: nameById(call, ChangedById),
      FromChurch: churchName(FromChurchId, FromChurch),
      ToChurch: churchName(ToChurchId, ToChurch),
      Reason,
    }));
}
