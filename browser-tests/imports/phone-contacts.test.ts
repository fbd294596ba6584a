import { installPhone } from '../../src/app/core/native/testing/phone-bridge';
import { pressLast } from '../harness/steps';
import { expect, expectAccessible, pictures, signInByForm, test } from '../harness/test';

test.use({ viewport: { width: 390, height: 800 } });

const PHOTO = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

const contacts = [
  {
    name: { display: 'Abel Stone' },
    emails: [{ address: 'abel@example.org' }],
    phones: [{ type: 'mobile', number: '+1 571 555 0188' }],
    image: { base64String: PHOTO },
  },
  { name: { display: 'Zoe Stone' }, birthday: { year: 1990, month: 1, day: 5 } },
  { phones: [{ type: 'mobile', number: '911' }] },
  ...Array.from({ length: 2000 }, (_, index) => ({ name: { display: `Neighbour ${index}` } })),
];

test('contacts are searched, chosen and imported into a group', async ({ page }) => {
  await page.addInitScript(() =>
    Object.assign(window, { verezezoSettings: { hosts: { productionApi: `${location.origin}/api/` } } }),
  );
  await page.addInitScript(installPhone, {
    platform: 'ios',
    answers: { Contacts: { requestPermissions: {}, getContacts: { contacts } } },
  } as const);
  await signInByForm(page, 'administrator', '/Core/Import/contacts');
  await page.getByRole('checkbox', { name: 'Neighbour 0' }).click();
  expect(await page.getByRole('checkbox').count()).toBeLessThan(40);
  // The list is full to its end.
  expect(await page.getByRole('checkbox').count()).toBeGreaterThan(15);
  await expectAccessible(page);
  await pictures(page, 'import-contacts');

  await page.getByRole('banner').getByRole('button', { name: 'Search' }).click();
  await page.getByRole('banner').locator('input').fill('stone');
  await expect(page.getByRole('checkbox')).toHaveCount(2);
  await pressLast(page, 'Select All');
  await page.route(/UploadContacts/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await Promise.all([page.waitForResponse(/UploadContacts/), pressLast(page, 'Next (3)')]);
  await expect(page.getByRole('button', { name: 'Import (3)' })).toBeDisabled();
  await page.locator('footer').getByRole('button', { name: 'Back' }).click();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);

  const [sent] = await Promise.all([page.waitForRequest(/UploadContacts/), pressLast(page, 'Next (3)')]);
  expect(sent.postDataJSON()).toMatchObject([
    { PhotoFile: `data:image/jpeg;base64,${PHOTO}` },
    {},
    { Birthday: 'Fri Jan 05 1990' },
  ]);
  await page.getByRole('combobox', { name: 'Groups' }).click();
  await page.getByRole('option', { name: 'Choir' }).click();
  await page.keyboard.press('Escape');
  await expectAccessible(page);
  await pictures(page, 'import-contacts-groups');
  const [answer] = await Promise.all([page.waitForResponse(/ImportDataFile/), pressLast(page, 'Import (3)')]);
  expect(answer.request().postDataJSON().GroupsIds).toHaveLength(1);
  expect((await answer.json()).Message).toBe('People imported: 3.');
});
