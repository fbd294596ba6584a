import { type NotificationSettingDto, NotificationSettingType } from '@app/admin/records/notification-settings';
import { FrequencyType } from '@app/core/enums/enums';
import { kind, Store, Stored } from '../framework/store';
import { accountOf } from './hierarchy';
import { ChurchService } from './records';

const { Birthday, Anniversary, NewMember, WaitingList } = NotificationSettingType;

/** What one user has chosen in one account. */
export interface NotificationChoices extends Stored {
  AccountId: number;
  UserId: number;
  Settings: NotificationSettingDto[];
}

export const notificationChoices = kind<NotificationChoices>('notificationChoices');

/** The types that are about one church service. */
export const OF_ONE_SERVICE = [Birthday, Anniversary, NewMember, WaitingList];

export function choicesOf(store: Store, userId: number, accountId: number): Readonly<NotificationChoices> | undefined {
  return store.find(notificationChoices, (one) => one.UserId === userId && one.AccountId === accountId);
}

/**
 * The user's setting of one type; whoever is about to notify staff asks its `IsEnabled`. Until the user has chosen, they
 * hear of what is meant for them and get nothing about a whole church service.
 */
export function notificationSetting(store: Store, userId: number, accountId: number, type: NotificationSettingType) {
  const unchosen: NotificationSettingDto = {
    NotificationType: type,
    IsEnabled: !OF_ONE_SERVICE.includes(type),
    RecurringType:
      type === NewMember
        ? FrequencyType.Weekly
        : [Birthday, Anniversary].includes(type)
          ? FrequencyType.Daily
          : FrequencyType.None,
    DayOfMonth: [Birthday, Anniversary].includes(type) ? 1 : 0,
    DayOfWeek: 0,
    ServiceId: 0,
  };
  return choicesOf(store, userId, accountId)?.Settings.find((one) => one.NotificationType === type) ?? unchosen;
}

/** Whether the user has left this type of push notification on, in the account of that church service. */
export function wantsPush(
  store: Store,
  userId: number,
  service: Readonly<ChurchService>,
  type: NotificationSettingType,
): boolean {
  return notificationSetting(store, userId, accountOf(store, service).Id, type).IsEnabled;
}
