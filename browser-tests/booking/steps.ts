import type { Page } from '@playwright/test';
import { serviceClient } from '../harness/client';
import type { RunningService } from '../harness/service';
import { pressLast } from '../harness/steps';
import { expect } from '../harness/test';

export const figures = (page: Page) => page.locator('pn-booking-payment-summary');
export const ANN = { 'First Name': 'Ann', 'Last Name': 'Lee', Email: 'ann@example.org', Mobile: '+1 555 010 0199' };

export async function eventId(ask: Awaited<ReturnType<typeof serviceClient>>, name: string): Promise<number> {
  const events: { Id: number; EventName: string }[] = await ask(
    'Meetings/Event/ListEvents?StartDate=2026-06-01&EndDate=2026-12-31',
  );
  return events.find(({ EventName }) => EventName === name)!.Id;
}

/** A one-time event of the demo church, with these of its settings changed; `id` is what its page's address holds. */
export async function demoEvent(service: RunningService, name: string, change?: (stored: any, choices: any) => object) {
  const ask = await serviceClient(service);
  const Id = await eventId(ask, name);
  if (change) {
    const stored = await ask(`Meetings/Event/Edit?eventId=${Id}`);
    const changed = { ...stored, ...change(stored, await ask('Meetings/Event/InitEventPage')) };
    const answer = await ask('Meetings/Event/Update', changed);
    expect([true, 'success']).toContain(answer.Type ?? answer);
  }
  const [{ ScrambledScheduleId, ScheduleId }] = (await ask(`Meetings/Event/EventDetails?eventId=${Id}`)).InstancesViewModels;
  return { id: ScrambledScheduleId as string, ScheduleId: ScheduleId as number, ask };
}

export async function fill(page: Page, fields: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(fields)) await page.getByRole('textbox', { name }).fill(text);
}

export async function saveGuest(page: Page, fields: Record<string, string>): Promise<void> {
  await fill(page, fields);
  await pressLast(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

export async function choose(page: Page, opener: string | RegExp, item: string | RegExp): Promise<void> {
  await page.getByRole('button', { name: opener, exact: true }).first().click();
  await page.getByRole('menuitem', { name: item }).click();
  await expect(page.getByRole('menu')).toHaveCount(0);
}

export async function payByCard(page: Page, number = '4242424242424242'): Promise<void> {
  await fill(page, { 'Card number': number, 'Expiry date': '1240', 'Security code': '123' });
  await pressLast(page, 'Pay Now');
}
