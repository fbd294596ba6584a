import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { accessTo } from '../account/access';
import { users } from '../account/records';
import { wantsPush } from '../admin/notification-settings';
import { pushTo } from '../communication/push';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { FollowUp } from './records';
import { nameById } from './rows';
import { visibilityTest } from './scope';

const texts = {
  title: { en: 'Follow Up', ar: 'الافتقاد' },
  one: { en: '{sender} asks you to follow up {name}.', ar: 'يطلب منك {sender} متابعة {name}.' },
  many: { en: '{sender} asks you to follow up {count} people.', ar: 'يطلب منك {sender} متابعة عدد {count} من الأشخاص.' },
} satisfies Record<string, Text>;

/** One notification for the follow-ups that a colleague has just been made responsible for, as far as they may see them. */
export function tellResponsible(call: Call, given: readonly Readonly<FollowUp>[]): void {
  const { store, churchService } = call;
  const [{ FollowerId, Date }] = given;
  const user = store.find(users, ({ MemberId }) => MemberId === FollowerId);
  const access = user && accessTo(store, user, churchService, false);
  if (!access || user.Id === call.user.Id || !wantsPush(store, user.Id, churchService, NotificationSettingType.FollowUp)) return;
  const open = given.filter(({ IsDone }) => !IsDone).filter(visibilityTest({ store, user }, access));
  if (!open.length) return;
  const values = { sender: nameById(call, call.user.MemberId), name: nameById(call, open[0].MemberId), count: open.length };
  pushTo(store, user, {
    Title: call.say(texts.title),
    Text: call.say(open.length > 1 ? texts.many : texts.one, values),
    Url: `/${churchService.Id}/Core/FollowUp?date=${Date.slice(0, 10)}`,
    IsSystem: true,
  });
}
