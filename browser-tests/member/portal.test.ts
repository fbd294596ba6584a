import { ControlType, MemberFieldKey } from '@app/core/enums/enums';
import { PaymentSettingStatus } from '@app/core/enums/giving.enums';
import type { MemberFieldSectionDto } from '@app/core/state/member-fields';
import { changeAnswers } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import type { RunningService } from '../harness/service';
import { pressInDialog, read } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, siteOf, test } from '../harness/test';

test('a visitor registers on a phone, is accepted, follows the mail and is at home', async ({ page, service }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/Register');
  await page.getByLabel('Email').fill('member@demo.church');
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByText('An account with this email address already exists.')).toBeVisible();
  await page.getByLabel('Email').fill('noah@exmaple.org');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Try again with a different email' }).click();
  await expect(page.getByLabel('Email')).toHaveValue('noah@exmaple.org');
  await page.getByLabel('Email').fill(' noah@example.org');
  // What was wrong with the address goes when the field is left, and the button stays under the finger.
  await page.getByRole('button', { name: 'Next' }).click({ delay: 100 });
  await page.getByLabel('First Name').fill('Noah');
  await page.getByLabel('Last Name').fill('<i>Stone</i>');
  await expectAccessible(page);
  await pictures(page, 'sign-up');
  await page.getByRole('button', { name: 'Create Account' }).click();
  await expect(page.getByText('Your registration was successful!')).toBeVisible();

  const [mail] = await sentMessages(service, { to: 'noah@example.org' });
  await page.goto(mail.Link!);
  await expect(page.locator('input[type=password]')).toHaveCount(2);
  for (const field of await page.locator('input[type=password]').all()) await field.fill('Stone-2026');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/ShowNotification/);

  await signIn(page, 'administrator', '/Core/MemberRequests');
  const request = page.getByRole('row').filter({ hasText: 'Noah <i>Stone</i>' });
  await request.getByRole('button', { name: /^Accept/ }).click();
  await expect(page.getByRole('dialog')).toContainText('from Noah <i>Stone</i>?');
  await page.getByRole('dialog').getByRole('button', { name: 'Accept' }).click();
  await expect(request).toHaveCount(0);
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.getByText('Log Out').click();

  await page.getByLabel('Username').fill('noah@example.org');
  await page.locator('input[type=password]').fill('Stone-2026');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Hello Noah,' })).toBeVisible();
  await expect(page.getByText('Your account is pending approval.')).toHaveCount(0);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Add Family Members' }).click();
  await expect(page).toHaveURL(/profile.*Edit/);
});

test('an administrator opens registration with the profile form, and a visitor uses it', async ({ page, service }) => {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  await page.getByRole('switch', { name: /using profile fields/ }).click();
  await expect(page.getByRole('switch', { name: /existing profiles/ })).toBeDisabled();
  await expect(page.getByLabel('Invitation Link')).toHaveValue(/\/en\/Register$/);
  const website = page.getByLabel('Website Link');
  await website.fill('grace.church');
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect(website).toBeFocused();
  await website.fill('https://grace.church');
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect(page.getByText('Your changes were saved.')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'member-access');
  await changeFields(service);

  await page.goto(`${siteOf(service, 'grace')}/Register`);
  await expect(page.getByLabel('First Name')).toBeVisible({ timeout: 30_000 });
  await expect(page).toHaveURL(/\/en\/Register$/);
  await page.getByLabel('First Name').fill('Noah');
  await page.getByLabel('Last Name').fill('Stone');
  await page.getByRole('textbox', { name: 'Email' }).fill('noah@example.org');
  const asked = page.waitForResponse(/IsSsnUsedInSameService/);
  await page.getByLabel('National ID Number').fill('29001010112345');
  await page.getByLabel('National ID Number').blur();
  expect((await asked).status()).toBe(200);
  const consent = { name: 'consent.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') };
  const question = page.getByRole('group', { name: 'Consent form', exact: true });
  await question.locator('input[type=file]').setInputFiles(consent);
  await expect(page.getByText('consent.pdf')).toBeVisible();
  await page.getByRole('button', { name: 'New Person' }).click();
  const relative = page.getByRole('dialog');
  await relative.getByLabel('First Name').fill('Ruth');
  await relative.getByLabel('Last Name').fill('Stone');
  await relative.getByRole('button', { name: /^(Save|Add)$/ }).click();
  await expect(page.getByRole('button', { name: 'Ruth Stone', exact: true })).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'family-registration');
  await page.getByRole('button', { name: 'Register', exact: true }).click();
  await expect(page.getByText('Thank you, Noah.')).toBeVisible();

  await signIn(page, 'administrator', '/Core/MemberRequests');
  await expect(page.getByRole('row', { name: /(Noah|Ruth) Stone/ })).toHaveCount(2);
});

/** Whoever registers then has to hand in a file, and no profile shows an email address. */
async function changeFields(service: RunningService): Promise<void> {
  const ask = await serviceClient(service);
  const { MemberFieldSections } = await ask('Core/ManageMemberFields/GetServiceMemberFieldsConfigurations');
  const stored = MemberFieldSections.map((section: MemberFieldSectionDto) => ({
    ...section,
    DependencyFields: [],
    MemberFieldsConfigurations: section.MemberFieldsConfigurations.map(({ FieldConfigurationDto: field }) => ({
      ...field,
      IsShown: field.IsShown && field.ColumnKey !== MemberFieldKey.Email,
    })),
  }));
  const field = {
    ChurchServiceMemberFieldId: 0,
    Alias: 'Consent form',
    ControlType: ControlType.FileUploader,
    ColumnKey: MemberFieldKey.FileUploader,
    Order: 0,
    Guid: 'consent',
    IsShown: true,
    IsMandatory: true,
    ExtraOptions: null,
    MemberFieldListValues: [],
  };
  const section = { Id: 0, Title: 'Consent', Order: 2, Column: 2, MemberFieldsConfigurations: [field], DependencyFields: [] };
  await ask('Core/ManageMemberFields/UpdateMemberFieldsConfigurations', [...stored, section]);
}

test("the start page shows the church's cards or its profile, and asks again for what is missing", async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 1500 });
  await signIn(page, 'member', '/home');
  await expect(page.getByText('Read the Bible with us')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'home-cards');

  await changeAnswers(page, /GetUserStateVm|GetCurrentUserSettings|HaveMissingData/, {
    IsAllowedToShowMemberGuestView: false,
    IsMissingData: true,
  });
  await page.reload();
  await expect(page.getByRole('link', { name: 'Live Streaming', exact: true })).toHaveAttribute(
    'href',
    'https://example.org/live',
  );
  await expect(page.locator('pn-member-events')).toContainText('Sunday Service');
  const banner = page.getByText('Your account is missing information');
  await expect(banner).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'home-profile');
  await page.getByRole('button', { name: 'Remind me Later' }).click();
  await expect(banner).toBeHidden();
  await page.getByRole('button', { name: 'Dismiss' }).click();
  await page.reload();
  await expect(banner).toBeVisible();
  await expect(page.getByRole('button', { name: 'Add Family Members' })).toHaveCount(0);
});

test('a member looks somebody up, comes back to the same search, and hides from the directory', async ({ page }) => {
  await signIn(page, 'member', '/member-directory');
  const cards = page.locator('pn-member-directory-card');
  const name = await cards.nth(4).getByRole('link').innerText();
  await expectAccessible(page);
  await pictures(page, 'member-directory');
  await page.getByPlaceholder('Search', { exact: true }).fill(name.toUpperCase());
  await expect(cards.first()).toContainText(name);
  await cards.first().getByRole('link').click();
  await expect(page.locator('pn-member-data')).toContainText(name);
  await pictures(page, 'directory-profile');
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(cards.first()).toContainText(name);
  await page.getByRole('radio', { name: 'Families' }).click();
  await expect(page.locator('.family').first()).toContainText(name);
  await pictures(page, 'directory-families');

  await page.goto('/member-directory');
  await cards.first().waitFor();
  await page.locator('cdk-virtual-scroll-viewport').evaluate((list) => list.scrollTo(0, 8000));
  await expect(page.getByRole('link', { name, exact: true })).toHaveCount(0);
  const far = cards.nth(33).getByRole('link');
  const address = await far.getAttribute('href');
  await far.click();
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(page.locator(`a[href="${address}"]`)).toBeInViewport();

  await page.goto('/profile');
  await expect(page.locator('pn-member-data')).toContainText('member@demo.church');
  await pictures(page, 'my-profile');
  await page.getByRole('button', { name: 'Directory Settings' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Edit' }).click();
  await dialog.getByRole('switch').click();
  await expect(dialog.getByRole('checkbox').first()).toBeDisabled();
  await expectAccessible(page);
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toBeHidden();
});

test('the link in the mail of each new bank account asks about its deposits, also after the other one', async ({ page }) => {
  const ids = ['one', 'two'];
  const PaymentCustomers = ids.map((ScrambledId, Id) => ({ Id, ScrambledId, Status: PaymentSettingStatus.Unverified }));
  await changeAnswers(page, /ListMemberPayments/, { PaymentCustomers });
  await signIn(page, 'member');
  for (const id of ids) {
    await page.evaluate(`window.navigateByUrl('/payments/${id}')`);
    await read(page);
    await pressInDialog(page, 'Cancel');
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }
});

test('a member finds groups, givings, payment methods and the push switch', async ({ page }) => {
  await signIn(page, 'member', '/groups');
  await expect(page.locator('article')).toHaveCount(5);
  await expectAccessible(page);
  await pictures(page, 'member-groups');
  await page.getByPlaceholder('Search', { exact: true }).fill('choir');
  await expect(page.locator('article')).toHaveCount(1);

  await page.goto('/givings');
  await expect(page.locator('pn-member-payments')).toContainText('Family');
  await pictures(page, 'member-givings');

  await page.goto('/payments');
  await page.getByRole('button', { name: 'Add Payment Method' }).click();
  const card = { 'Card number': '5555555555554444', 'Expiry date': '1240', 'Security code': '123' };
  for (const [name, text] of Object.entries(card)) await page.getByRole('textbox', { name }).fill(text);
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^(Save|Add)/ })
    .click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await pictures(page, 'member-payments');
  await page.getByRole('button', { name: 'Delete: 4444' }).click();
  await page.getByRole('dialog').getByRole('button').last().click();
  await expect(page.getByText('4444')).toHaveCount(0);

  await page.goto('/notification-settings');
  await expect(page.getByRole('switch', { name: 'Allow Notifications' })).not.toBeChecked();
});
