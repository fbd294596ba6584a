import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { Actions } from '@app/core/constants/actions';
import { Constants } from '@app/core/constants/constants';
import { accessTo, mayDo } from '../account/access';
import { users } from '../account/records';
import { notificationChoices, notificationSetting } from '../admin/notification-settings';
import { pushTo } from '../communication/push';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { isInScope } from '../people/scope';
import { WaitingEntry } from './records';

const { Constructs, Permissions } = Constants.Security;

const TITLE: Text = { en: 'Waiting List', ar: 'قائمة الانتظار' };
const ARRIVED: Text = { en: '{name} has arrived and is waiting.', ar: 'وصول {name} إلى قائمة الانتظار.' };
const BOOKED: Text = { en: '{name} has a new appointment.', ar: 'تم حجز موعد جديد لـ {name}.' };

/** Tells the colleagues who have switched the waiting list's notifications on for this church service, and who see the entry. */
export function tellOfEntry(call: Call, entry: Readonly<WaitingEntry>): void {
  const { store, churchService } = call;
  const person = call.findPerson(entry.MemberId);
  const name = person ? fullName(person.Name, churchService) : entry.TypedName;
  for (const { UserId } of call.records(notificationChoices)) {
    const { IsEnabled, ServiceId } = notificationSetting(store, UserId, call.accountId, NotificationSettingType.WaitingList);
    const user = store.get(users, UserId);
    if (!user || UserId === call.user.Id || !IsEnabled || ServiceId !== churchService.Id) continue;
    const access = accessTo(store, user, churchService, false);
    if (!access || !mayDo(access.role, Constructs.WaitingList, Permissions.Read) || (person && !isInScope(person, access)))
      continue;
    pushTo(store, user, {
      Title: call.say(TITLE),
      Text: call.say(entry.ArrivedOn ? ARRIVED : BOOKED, { name }),
      Url: `/${churchService.Id}${Actions.Confession.confessionsWaiting.pageUrl}`,
      IsSystem: true,
    });
  }
}
