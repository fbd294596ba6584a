import type { OutboxMessage, OutboxQuery } from '../../service/framework/outbox';
import { RunningService } from './service';

/** What the service has sent, the newest first: `await expect.poll(() => sentMessages(service, { channel: 'text' })).toHaveLength(3)`. */
export async function sentMessages({ url }: RunningService, query: OutboxQuery = {}): Promise<OutboxMessage[]> {
  return (await fetch(`${url}/service/outbox/messages?${new URLSearchParams({ ...query })}`)).json();
}
