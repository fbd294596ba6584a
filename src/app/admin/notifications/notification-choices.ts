import { FrequencyType } from '@app/core/enums/enums';
import {
  type NotificationSettingDto,
  NotificationSettingType,
  type UserNotificationSettingsVm,
} from '../records/notification-settings';

const { Birthday, Anniversary, FollowUp, FormSubmission, MemberRegistration, SmsReplies, WaitingList, NewMember } =
  NotificationSettingType;

/** Copies of the stored entries for the page to change; null for what doesn't apply to the user. */
export function notificationChoices({ Model, AllowSmsReplies, IsWaitingListEnabled }: Partial<UserNotificationSettingsVm>) {
  const stored = (type: NotificationSettingType) => Model?.find(({ NotificationType }) => NotificationType === type);
  const entry = (NotificationType: NotificationSettingType): NotificationSettingDto => ({
    IsEnabled: false,
    DayOfMonth: 0,
    DayOfWeek: 0,
    NotificationType,
    RecurringType: FrequencyType.None,
    ServiceId: 0,
    ...stored(NotificationType),
  });
  return {
    birthdays: entry(Birthday),
    anniversaries: entry(Anniversary),
    followUps: entry(FollowUp),
    forms: entry(FormSubmission),
    registrations: stored(MemberRegistration) ? entry(MemberRegistration) : null,
    smsReplies: AllowSmsReplies ? entry(SmsReplies) : null,
    waitingList: IsWaitingListEnabled ? entry(WaitingList) : null,
    newPeople: { ...entry(NewMember), RecurringType: FrequencyType.Weekly },
  };
}

export type NotificationChoices = ReturnType<typeof notificationChoices>;

/** The reports and the waiting list are about one church service; the rest about none. */
export function entriesToSave(choices: NotificationChoices, serviceId: number): NotificationSettingDto[] {
  const ofOneService = [Birthday, Anniversary, WaitingList, NewMember];
  return Object.values(choices)
    .filter((entry) => entry !== null)
    .map((entry) => ({ ...entry, ServiceId: ofOneService.includes(entry.NotificationType) ? serviceId : 0 }));
}
