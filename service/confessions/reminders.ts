import type { ConfessionNotificationSettingsDto } from '@app/confessions/records/confession-records';
import { Constants } from '@app/core/constants/constants';
import { isFeatureOn } from '../admin/features';
import { placeholderFiller } from '../communication/placeholders';
import { pushTo } from '../communication/push';
import { accountsByPerson } from '../communication/send';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { daysFrom, dayText } from '../framework/days';
import { job } from '../framework/jobs';
import { post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { allHistories } from './history';
import { confessions, reminderSettings } from './records';
import { mayRead } from './rights';
import { SAVED } from './words';

const { Constructs, Permissions } = Constants.Security;

const SENDING_HOUR = 9;

const TITLE: Text = { en: 'Confession reminder', ar: 'تذكير بموعد الاعتراف' };
const NO_MESSAGE: Text = { en: 'Please write the message.', ar: 'من فضلك اكتب الرسالة.' };
const NO_DAYS: Text = { en: 'Please enter the number of days.', ar: 'من فضلك أدخل عدد الأيام.' };

const sentSettings = is.record({
  IsConfessionNotificationEnabled: is.flag,
  ConfessionNotificationDays: is.orNull(is.integer(1, 3650)),
  ConfessionNotificationTemplate: is.text(2000),
} satisfies is.FieldsOf<ConfessionNotificationSettingsDto>);

export function reminderSettingsOf(call: Call): ConfessionNotificationSettingsDto {
  const stored = call.records(reminderSettings).at(0);
  return {
    IsConfessionNotificationEnabled: stored?.IsConfessionNotificationEnabled ?? false,
    ConfessionNotificationDays: stored ? stored.ConfessionNotificationDays : 3,
    ConfessionNotificationTemplate: stored?.ConfessionNotificationTemplate ?? '',
  };
}

export const updateReminderSettings = post(
  (call) => mayRead(call) && call.may(Constructs.Members, Permissions.Notification),
  (call) => {
    const sent = call.read(sentSettings);
    if (!sent.ConfessionNotificationTemplate) throw new Refusal(NO_MESSAGE);
    if (sent.IsConfessionNotificationEnabled && !sent.ConfessionNotificationDays) throw new Refusal(NO_DAYS);
    const ChurchServiceId = call.churchService.Id;
    call.store.removeWhere(reminderSettings, (one) => one.ChurchServiceId === ChurchServiceId);
    call.store.add(reminderSettings, { ...sent, ChurchServiceId });
    morningRound.cancel(call.store, (one) => one.ChurchServiceId === ChurchServiceId);
    if (sent.IsConfessionNotificationEnabled) scheduleNextRound(call);
    return new Success(null, { message: SAVED });
  },
);

const morningRound = job<{ ChurchServiceId: number }>('confessionReminders', (call) => {
  if (isFeatureOn(call.store, call.churchService, Constructs.Confessions)) remind(call);
  scheduleNextRound(call);
});

function scheduleNextRound(call: Call): void {
  const { now } = call;
  const day = now.getDate() + (now.getHours() < SENDING_HOUR ? 0 : 1);
  morningRound.schedule(call, new Date(now.getFullYear(), now.getMonth(), day, SENDING_HOUR), {
    ChurchServiceId: call.churchService.Id,
  });
}

/**
 * Reminds each person once whose date has come near, also when the very morning was missed. The reminders go past the
 * message history, where staff without the right to confessions would read who is due.
 */
function remind(call: Call): void {
  const { store } = call;
  const { ConfessionNotificationDays, ConfessionNotificationTemplate } = reminderSettingsOf(call);
  const lastDay = dayText(daysFrom(call.now, ConfessionNotificationDays ?? 0));
  const [accounts, fill] = [accountsByPerson(store), placeholderFiller(call, 'text')];
  for (const [latest] of allHistories(call).values()) {
    const due = latest.NextConfessionDate;
    if (!due || due < call.today || due > lastDay || latest.RemindedOf === due) continue;
    const [person, user] = [store.get(people, latest.MemberId), accounts.get(latest.MemberId)];
    if (!user || !person?.ChurchServiceIds.includes(call.churchService.Id) || person.IsDeleted || person.IsArchived) continue;
    pushTo(store, user, { Title: call.say(TITLE), Text: fill(ConfessionNotificationTemplate, person), Url: '', IsSystem: true });
    store.save(confessions, { ...latest, RemindedOf: due });
  }
}
