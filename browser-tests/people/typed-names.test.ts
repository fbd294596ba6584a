import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';

test('a very long name leaves the other columns in sight', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await ask('Core/Group/Create', { Name: `A${'W'.repeat(99)}` });
  await signIn(page);
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await expect(page.getByRole('row').filter({ hasText: 'AWWW' }).getByRole('cell').last()).toBeInViewport({ ratio: 0.9 });
});

test('a direction override in a first name does not turn the last name round', async ({ page, service }) => {
  await newPerson(await serviceClient(service), 'Zillah\u202E');
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).fill('Zillah');
  const row = page.getByRole('row').filter({ hasText: 'Zillah' });
  await expect(row).toContainText('Zillah Whitfield');
  expect(await row.textContent()).not.toContain('\u202E');
});
