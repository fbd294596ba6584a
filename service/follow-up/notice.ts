import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { accessTo } from '../account/access';
import { users } from '../account/records';
import { wantsPush } from '../admin/notification-settings';
import { pushTo } from '../communication/push';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { nameById } from '../people/names';
import { FollowUp } from './records';
import { visibilityTest } from './scope';

const texts = {
  title: { en: 'Follow Up', ar: 'الافتقاد' },
  one: { en: '{sender} asks you to follow up {name}.', ar: 'طلب افتقاد من {sender}: {name}' },
  many: { en: '{sender} asks you to follow up {count} people.', ar: 'طلب افتقاد من {sender}. عدد الأشخاص: {count}' },
} satisfies Record<string, Text>;

/**
 * One notification for the open follow-ups that a colleague has just been made responsible for. Gives those that the
 * colleague may not see.
 */
export function tellResponsible(call: Call, given: readonly Readonly<FollowUp>[]): readonly Readonly<FollowUp>[] {
  const { store, churchService } = call;
  const [{ FollowerId, Date }] = given;
  if (FollowerId === call.user.MemberId) return [];
  const open = given.filter(({ IsDone }) => !IsDone);
  const user = store.find(users, ({ MemberId }) => MemberId === FollowerId);
  const access = user && accessTo(store, user, churchService, false);
  if (!access) return given;
  const isSeen = visibilityTest({ store, user }, access);
  const seen = open.filter(isSeen);
  if (seen.length && wantsPush(store, user.Id, churchService, NotificationSettingType.FollowUp)) {
    const values = { sender: nameById(call, call.user.MemberId), name: nameById(call, seen[0].MemberId), count: seen.length };
    pushTo(store, user, {
      Title: call.say(texts.title),
      Text: call.say(seen.length > 1 ? texts.many : texts.one, values),
      Url: `/${churchService.Id}/Core/FollowUp?date=${Date.slice(0, 10)}`,
      IsSystem: true,
    });
  }
  return given.filter((one) => !isSeen(one));
}
