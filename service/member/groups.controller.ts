import { plainText } from '@app/core/utilities/spelling.utility';
import type { MemberGroupVm } from '@app/member/groups/member-group-vm';
import { Controller, get, signedIn } from '../framework/method';
import { groups, people } from '../people/records';

export const memberGroupsController: Controller = {
  List: get(signedIn, (call): MemberGroupVm[] => {
    const own = call.store.get(people, call.user.MemberId)?.GroupIds ?? [];
    const wanted = plainText(call.text('SearchText'));
    return call
      .records(groups)
      .filter(({ Id, IsVisibleOnMemberAccess }) => IsVisibleOnMemberAccess && (!call.flag('MyGroupsOnly') || own.includes(Id)))
      .filter(({ Name }) => plainText(Name).includes(wanted))
      .map(({ Id, Name, Description, ImagePath }) => ({ Id, Name, Description, ImageUrl: ImagePath }))
      .sort((a, b) => a.Name.localeCompare(b.Name));
  }),
};
