import { Hono } from 'hono';
import { csrf } from 'hono/csrf';
import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { Actions } from '@app/core/constants/actions';
import { RecipientStatus } from '@app/core/enums/enums';
import { users } from '../account/records';
import { wantsPush } from '../admin/notification-settings';
import { churchServices } from '../admin/records';
import { momentText } from '../framework/days';
import { Store } from '../framework/store';
import { say, Text } from '../framework/text';
import { pushTo } from './push';
import { deliveries, Delivery, messages, textReplies } from './records';

const LONGEST_REPLY = 1600;
const REPLY_FROM: Text = { en: 'Reply from {name}', ar: 'رد من {name}' };

/** The outbox's reply form plays the recipient's phone. */
export function serveReplies(app: Hono, store: Store): void {
  app.post('/service/outbox/reply', csrf(), async (context) => {
    const { delivery: id, text } = await context.req.parseBody().catch(() => ({}) as Record<string, unknown>);
    const delivery = store.get(deliveries, Number(id));
    const words = typeof text === 'string' ? text.trim().slice(0, LONGEST_REPLY) : '';
    if (delivery?.Status !== RecipientStatus.Sent || !words)
      return context.text('A reply needs words, and a text that it answers.', 400);
    store.transaction(() => receiveReply(store, delivery, words));
    return context.redirect(
      `/service/outbox?${new URLSearchParams({ channel: 'text', to: delivery.Address, replied: 'true' })}`,
      303,
    );
  });
}

/** Keeps the reply and tells the users whom the sender named. */
function receiveReply(store: Store, { MessageId, MemberId, Name }: Readonly<Delivery>, Text: string): void {
  store.add(textReplies, { MessageId, MemberId, Name, Text, ReceivedOn: momentText(store.clock.now) });
  const { UsersToNotify, Language, ChurchServiceId } = store.get(messages, MessageId)!;
  const Title = say(REPLY_FROM, Language, { name: Name });
  const Url = `/${ChurchServiceId}${Actions.Core.Report.smsUrl}/${MessageId}`;
  const service = store.get(churchServices, ChurchServiceId);
  for (const user of UsersToNotify.flatMap((id) => store.get(users, id) ?? []))
    if (service && wantsPush(store, user.Id, service, NotificationSettingType.SmsReplies))
      pushTo(store, user, { Title, Text, Url, IsSystem: true });
}
