import type { Page } from '@playwright/test';
import { fillSignUp } from '../admin/steps';
import { answerPrompts, expect, siteOf, test } from '../harness/test';

async function register(page: Page, name: string): Promise<void> {
  await page.getByLabel('Email').fill(`${name}@example.org`);
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByLabel('First Name').fill(name);
  await page.getByLabel('Last Name').fill('Lund');
  await page.getByRole('button', { name: 'Create Account' }).click();
  await expect(page.getByText('Your registration was successful!')).toBeVisible();
}

test('who follows the sign-up link of a new church waits there for approval, and nowhere else', async ({
  page,
  browser,
  service,
}) => {
  await page.goto(`${siteOf(service)}/Account/Register`);
  await fillSignUp(page, 'Hillside Chapel', 'ruth@example.org');
  await page.getByRole('button', { name: 'Sign Up' }).click();
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard/);
  await page.goto(page.url().replace('Dashboard', 'MemberAccess'));
  const link = await page.getByLabel('Invitation Link').inputValue();
  expect(link).toBe(`${siteOf(service, 'hillsidechapel')}/Register`);

  const other = await browser.newContext();
  await answerPrompts(other);
  const visitor = await other.newPage();
  await visitor.goto(link);
  await expect(visitor.getByRole('heading', { name: 'Hillside Chapel' })).toBeVisible();
  await register(visitor, 'Nora');
  await other.close();

  await page.reload();
  await page.getByRole('button', { name: 'New Member Requests 1' }).click();
  await expect(page.getByRole('row', { name: /Nora Lund/ })).toBeVisible();
});

test("in a diocese, a church's own link names it in the form, by its name or by its number", async ({ page, service }) => {
  const site = siteOf(service, 'riverside');
  await page.goto(`${site}/Register`);
  await page.getByLabel('Email').fill('omar@example.org');
  await page.getByRole('button', { name: 'Next' }).click();
  const church = page.getByRole('combobox', { name: 'Church' });
  await church.click();
  await page.getByRole('option', { name: 'St. Mark' }).click();
  await expect(church).toContainText('St. Mark');

  for (const name of ['stmary', '1010']) {
    await page.goto(`${site}/Register/${name}`);
    await page.getByLabel('Email').fill('omar@example.org');
    await page.getByRole('button', { name: 'Next' }).click();
    await expect(church).toContainText('St. Mary');
  }
});

test('an address that is no church’s shows nothing of any other, and leads to the site that all share', async ({
  page,
  service,
}) => {
  for (const path of ['/Giving', '/events', '/guest', '/Register']) {
    await page.goto(siteOf(service, 'nowhere') + path);
    await expect(page.getByRole('heading', { name: 'Wrong address' })).toBeVisible();
  }
  await page.getByRole('link', { name: 'home page' }).click();
  await expect(page).toHaveURL(`${siteOf(service)}/Account/Login`);
});
