import { FamilyRole } from '@app/core/enums/enums';
import { Controller, get, signedIn } from '../framework/method';
import { givingListMethods as lists } from '../giving/lists.controller';
import { relativesOf } from '../people/family';
import { people } from '../people/records';

/** The lists of one person's gifts, which hold a member to the own family. */
export const memberGivingController: Controller = {
  ListMemberGivings: lists['ListMemberContributions'],
  ExportGivings: lists['ExportMemberGivings'],
  ListMemberRecurringGivings: lists['ListMemberRecurringGivings'],
  ExportMemberRecurringGivings: lists['ExportMemberRecurrentContributions'],

  GetCurrentMemberFamilyName: get(signedIn, (call) => {
    const family = relativesOf(call, call.store.get(people, call.user.MemberId)?.FamilyId ?? null);
    const head = family.find((one) => one.FamilyRole === FamilyRole.Primary) ?? family[0];
    return family.length > 1 ? head.Name.SecondName : '';
  }),
};
