import { Constants } from '@app/core/constants/constants';
import { RoleType, ServiceType } from '@app/core/enums/enums';
import { roleAssignments, roles, users } from '../account/records';
import { isHidden } from '../admin/known-services';
import { churchServices } from '../admin/records';
import type { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { personFields } from '../framework/person-fields';
import { kind, Store, Stored } from '../framework/store';
import { groups, Person } from './records';

/** The log of home churches. */
export interface HomeChurchChange extends Stored {
  MemberId: number;
  /** Local time, "YYYY-MM-DDTHH:mm:ss". */
  Date: string;
  ChangedById: number;
  /** 0 for people who had none. */
  FromChurchId: number;
  ToChurchId: number;
  /** What the churches were called, for when they are closed. */
  FromChurch?: string;
  ToChurch?: string;
  Reason: string;
}

export const homeChurchChanges = kind<HomeChurchChange>('homeChurchChange');
personFields(homeChurchChanges, { MemberId: 'remove', ChangedById: 'keep' });

type Belonging = Pick<Person, 'ChurchServiceIds' | 'HomeChurchId' | 'GroupIds'>;

/** What belonging to these church services makes of a person. Groups belong to one of them; the home church is a church. */
export function belongingTo(store: Store, person: Readonly<Person>, ChurchServiceIds: number[]): Belonging {
  const typeOf = (id: number) => store.get(churchServices, id)?.ServiceType;
  const church = ChurchServiceIds.find((id) => typeOf(id) === ServiceType.Church);
  const other = ChurchServiceIds.find((id) => typeOf(id) !== ServiceType.Diocese);
  return {
    ChurchServiceIds,
    // Somebody whom only the diocese knows has none.
    HomeChurchId: ChurchServiceIds.includes(person.HomeChurchId) ? person.HomeChurchId : (church ?? other ?? 0),
    GroupIds: person.GroupIds.filter((id) => ChurchServiceIds.includes(store.get(groups, id)?.ChurchServiceId ?? 0)),
  };
}

/** Whoever changes the home church is in the log, and a member's access goes along; a role of the staff stays where it is. */
export function followHome(call: Call, before: Readonly<Person>, after: Readonly<Person>, Reason = ''): void {
  const { store, user } = call;
  if (before.HomeChurchId !== after.HomeChurchId) {
    const nameOf = (id: number) => {
      const place = store.get(churchServices, id);
      return place && !isHidden(store, place) ? place.Name : '';
    };
    store.add(homeChurchChanges, {
      MemberId: after.Id,
      Date: momentText(call.now),
      ChangedById: user.MemberId,
      FromChurchId: before.HomeChurchId,
      ToChurchId: after.HomeChurchId,
      FromChurch: nameOf(before.HomeChurchId),
      ToChurch: nameOf(after.HomeChurchId),
      Reason,
    });
  }
  // Who had no church was a member of the diocese itself, until a church takes them in.
  const isTakenIn = after.HomeChurchId !== 0 && after.HomeChurchId !== before.HomeChurchId;
  const isDiocese = (id: number) => store.get(churchServices, id)?.ServiceType === ServiceType.Diocese;
  const left = before.ChurchServiceIds.filter((id) => !after.ChurchServiceIds.includes(id) || (isTakenIn && isDiocese(id)));
  const member = left.length > 0 && store.find(users, ({ MemberId }) => MemberId === after.Id);
  if (!member) return;
  const home = after.HomeChurchId || after.ChurchServiceIds[0];
  const held = store.all(roleAssignments).filter(({ UserId }) => UserId === member.Id);
  const moving = held.filter(
    (one) => left.includes(one.ChurchServiceId) && store.get(roles, one.RoleId)?.RoleType === RoleType.MemberAccessRole,
  );
  const isActive = ({ Status }: (typeof held)[number]) => Status === Constants.UserStatus.Active;
  const isThere = held.some((one) => one.ChurchServiceId === home && isActive(one));
  // Who had one in the church and one in its ministry needs a single one.
  const kept = isThere ? undefined : (moving.find(isActive) ?? moving[0]);
  for (const one of moving) {
    if (one === kept) store.save(roleAssignments, { ...one, ChurchServiceId: home });
    else store.remove(roleAssignments, one.Id);
  }
  if (moving.some((one) => one.ChurchServiceId === member.ChurchServiceId)) {
    store.save(users, { ...member, ChurchServiceId: home });
  }
}
