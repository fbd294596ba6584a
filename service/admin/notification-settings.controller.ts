import {
  type NotificationChurchServiceVm,
  type NotificationSettingDto,
  NotificationSettingType,
  type UserNotificationSettingsVm,
} from '@app/admin/records/notification-settings';
import { Constants } from '@app/core/constants/constants';
import { FrequencyType } from '@app/core/enums/enums';
import { accessTo, mayDo } from '../account/access';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { SAVED } from './church-fields';
import { accountOf, withDescendants } from './hierarchy';
import { choicesOf, notificationChoices, notificationSetting, OF_ONE_SERVICE } from './notification-settings';
import { scheduleReports } from './people-reports';

const { Constructs, Permissions } = Constants.Security;
const { FollowUp, FormSubmission, MemberRegistration, SmsReplies } = NotificationSettingType;

const TYPES = [...OF_ONE_SERVICE, FollowUp, FormSubmission, MemberRegistration, SmsReplies];

const NOT_OWN: Text = { en: 'Please choose one of your ministries.', ar: 'من فضلك اختر إحدى خدماتك.' };

const sentSettings = is.list(
  is.record({
    IsEnabled: is.flag,
    DayOfMonth: is.integer(0, 28),
    DayOfWeek: is.integer(0, 6),
    NotificationType: is.oneOf(NotificationSettingType),
    RecurringType: is.oneOf(FrequencyType, FrequencyType.None),
    ServiceId: is.id,
  } satisfies is.FieldsOf<NotificationSettingDto>),
  20,
);

export const notificationSettingsController: Controller = {
  GetUserNotificationSettings: get(signedIn, (call): UserNotificationSettingsVm => ({
    Model: settingsOf(call),
    AllowSmsReplies: call.may(Constructs.Members, Permissions.SMS),
    IsWaitingListEnabled: call.may(Constructs.WaitingList, Permissions.Read),
    AvailableChurchServices: servicesOnOffer(call),
  })),

  SaveUserNotificationSettings: post(signedIn, (call) => {
    const { store, user, accountId } = call;
    const sent = call.read(sentSettings);
    const own = [0, ...servicesOnOffer(call).map(({ Id }) => Id)];
    if (sent.some(({ ServiceId }) => !own.includes(ServiceId))) throw new Refusal(NOT_OWN);
    const Settings = settingsOf(call).map((held) => sent.find((one) => one.NotificationType === held.NotificationType) ?? held);
    const stored = choicesOf(store, user.Id, accountId);
    if (stored) store.save(notificationChoices, { ...stored, Settings });
    else store.add(notificationChoices, { AccountId: accountId, UserId: user.Id, Settings });
    scheduleReports(call);
    return new Success(settingsOf(call), { message: SAVED });
  }),
};

/** A setting about a church service that the user no longer has is off, and names the current one. */
function settingsOf(call: Call): NotificationSettingDto[] {
  const own = servicesOnOffer(call).map(({ Id }) => Id);
  return TYPES.map((type) => {
    const setting = notificationSetting(call.store, call.user.Id, call.accountId, type);
    const isLost = OF_ONE_SERVICE.includes(type) && !own.includes(setting.ServiceId);
    return isLost ? { ...setting, IsEnabled: false, ServiceId: call.churchService.Id } : setting;
  });
}

function servicesOnOffer({ store, user, churchService }: Call): NotificationChurchServiceVm[] {
  const all = withDescendants(store, accountOf(store, churchService));
  return all.flatMap((service) => {
    const role = accessTo(store, user, service, false)?.role;
    if (!role) return [];
    const seesPeople = mayDo(role, Constructs.Members, Permissions.Read);
    return {
      Id: service.Id,
      Name: service.Name,
      ParentName: all.find(({ Id }) => Id === service.ParentId)?.Name ?? '',
      AllowBirthDayNotifications: seesPeople,
      AllowNewMemberNotifications: seesPeople,
      AllowAnniversaryNotifications: seesPeople,
      AllowWaitingListNotifications: mayDo(role, Constructs.WaitingList, Permissions.Read),
    };
  });
}
