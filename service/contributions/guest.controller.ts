import { Constants } from '@app/core/constants/constants';
import type { ContributionMemberDto } from '@app/giving/contributions/records/contribution';
import { SamePersonFinder } from '../forms/same-person';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, either, may, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { guestsReach } from '../people/entered-email';
import { addNamedPerson } from '../people/named-person';
import { recordChanges } from '../people/revisions';
import { cleanText } from '../people/search';
import { contributorItem, visibleGift } from './entry.controller';
import { isVisible } from './ledger';
import { recurringGivingKinds, type StandingGiving } from './neighbours';
import { gifts, Guest } from './records';
import { mayFollowOnlineGiving, mayRead } from './rights';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  added: { en: '{name} was added.', ar: 'تمت إضافة {name}.' },
  linked: { en: 'The giving was linked with {name}.', ar: 'تم ربط التبرع بـ {name}.' },
  notFound: { en: 'This recurring giving was not found.', ar: 'لم يتم العثور على هذا التبرع المتكرر.' },
  isLinked: { en: 'This giving already belongs to a person.', ar: 'هذا التبرع مرتبط بشخص بالفعل.' },
  noName: { en: 'This giving names nobody.', ar: 'هذا التبرع لا يحمل اسمًا.' },
} satisfies Record<string, Text>;

const sentGiving = is.record({
  Id: is.id,
  IsRecurringGiving: is.flag,
  MemberId: is.id,
} satisfies is.FieldsOf<ContributionMemberDto>);

const seesGiftsAnd =
  (right: Right): Right =>
  (call) =>
    either(mayRead, mayFollowOnlineGiving)(call) && right(call);

export const guestConversion: Controller = {
  AddContributionMember: post(seesGiftsAnd(may(Constructs.Members, Permissions.Add)), (call) => addGuest(call, false)),

  AddContributionContact: post(seesGiftsAnd(may(Constructs.contacts, Permissions.Add)), (call) => addGuest(call, true)),

  LinkContributionToMember: post(seesGiftsAnd(may(Constructs.Members, Permissions.Read)), (call) => {
    const person = call.person(call.read(sentGiving).MemberId);
    sentGuestGiving(call).linkTo(person.Id);
    const { MemberFullName: name, MemberPhoto } = contributorItem(call)(person);
    return new Success({ Key: person.Id, Value: name, Description: MemberPhoto }, { message: texts.linked, values: { name } });
  }),
};

/** Somebody whom the church certainly knows is linked and not added again. */
function addGuest(call: Call, IsContact: boolean): Success {
  const { guest, linkTo } = sentGuestGiving(call);
  const name = guest?.Name.trim();
  if (!guest || !name) throw new Refusal(texts.noName);
  const reach = { Email: guest.Email, Mobile: guest.Mobile || null };
  const known = new SamePersonFinder(call).certain({
    ...reach,
    FirstName: name,
    LastName: '',
    IsGuest: true,
    SubmissionId: null,
  });
  const person = known ?? addNamedPerson(call, name, { ...guestsReach(call, reach), IsContact });
  if (!known) recordChanges(call, 'create', undefined, person);
  linkTo(person.Id, true);
  return new Success(person.Id, { message: known ? texts.linked : texts.added, values: { name } });
}

/** Nothing for whoever left no address: two people may have one name. */
const guestKey = (guest: Guest | null) => guest?.Email && `${guest.Email.toLowerCase()} ${cleanText(guest.Name)}`;

/** One gift, or a recurring giving with all its payments; if asked for, also whatever else the same guest gave. */
function sentGuestGiving(call: Call): { guest: Guest | null; linkTo(MemberId: number, withOthers?: boolean): void } {
  const { Id, IsRecurringGiving } = call.read(sentGiving);
  const kind = IsRecurringGiving ? recurringGivingKinds.find((one) => call.findRecord(one, Id)) : undefined;
  const standing = kind && call.record(kind, Id);
  // The payments outlive a giving that was stopped.
  const payments = IsRecurringGiving
    ? call.records(gifts).filter((gift) => Id > 0 && gift.RecurringId === Id)
    : [visibleGift(call, Id)];
  const giving = standing ?? payments.find((gift) => !gift.MemberId) ?? payments[0];
  if (!giving || !isVisible(call, giving)) throw new Refusal(texts.notFound);
  const key = guestKey(giving.Guest);
  const isTheirs = ({ MemberId, Guest }: Pick<StandingGiving, 'MemberId' | 'Guest'>) =>
    !MemberId && !!key && guestKey(Guest) === key;
  return {
    guest: giving.Guest,
    linkTo(MemberId, withOthers = false) {
      // The list may still show the guest in a row that was linked with another one.
      if (giving.MemberId && giving.MemberId !== MemberId) throw new Refusal(texts.isLinked);
      for (const one of recurringGivingKinds)
        for (const record of call.records(one))
          if (record === standing || (withOthers && isTheirs(record))) call.store.save(one, { ...record, MemberId });
      const others = withOthers ? call.records(gifts).filter(isTheirs) : [];
      for (const gift of new Set([...payments, ...others])) if (!gift.MemberId) call.store.save(gifts, { ...gift, MemberId });
    },
  };
}
