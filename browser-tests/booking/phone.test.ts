import { installPhone, Phone } from '../../src/app/core/native/testing/phone-bridge';
import { pressLast } from '../harness/steps';
import { expect, signInByForm, test } from '../harness/test';
import { choose, demoEvent, figures } from './steps';

test.use({ viewport: { width: 390, height: 800 } });

test('the phone app hands a payment to the web page, and shows it on coming back', async ({ page, service }) => {
  const { id, ask } = await demoEvent(service, 'Weekend Retreat');
  await page.addInitScript(() =>
    Object.assign(window, { verezezoSettings: { hosts: { productionApi: `${location.origin}/api/` } } }),
  );
  await page.addInitScript(installPhone, { platform: 'android' } as const);
  await signInByForm(page, 'member');
  await page.evaluate(`window.navigateByUrl('/event/${id}')`);
  await pressLast(page, /^Register Your Place/);
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Proceed to Payment');
  await expect(page).toHaveURL(/waitingPayment=true/);
  const opened = () =>
    page.evaluate(() =>
      (window as unknown as { verezezoPhone: Phone }).verezezoPhone.calls.find((call) => call.startsWith('Browser.open')),
    );
  await expect.poll(opened).toMatch(new RegExp(`[^/]/\\w+/event/${id}\\?bookingId=\\w+&op=true&stt=[^"]+`));
  await expect(page.getByRole('textbox', { name: 'Card number' })).toHaveCount(0);

  const ScrambledBookingId = new URL(page.url()).searchParams.get('bookingId');
  const PaymentCustomer = { FirstName: 'Ann', LastName: 'Lee', Email: 'ann@example.org', Token: 'tok_card_pays_4242_12/40_1' };
  await ask('Member/Event/ChargeBooking', { ScrambledBookingId, PaymentAmount: 120, PaymentCustomer });
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(figures(page)).toHaveText(/Paid\s*\$120.*Remaining\s*\$0/s);
  await expect(page).not.toHaveURL(/waitingPayment/);
});
