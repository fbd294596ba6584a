import { expect, signIn, test } from '../harness/test';

test('an administrator writes what members see of their church, and loses nothing by leaving', async ({ page }) => {
  await signIn(page);
  await page.getByRole('button', { name: 'Member Access' }).click();
  await page.locator('a[href$="/Core/MemberAccess"]').click();
  const text = page.locator('pn-church-settings pn-editor [contenteditable=true]');
  await text.fill('Welcome home');
  await page.locator('pn-church-settings pn-editor input[type=file]').setInputFiles('public/assets/images/favico.png');
  await expect(text.locator('img')).toHaveAttribute('source_id', /\d+/);

  const save = page.getByRole('button', { name: 'Save' });
  const website = page.getByLabel('Website Link');
  await website.fill('grace.church');
  await save.click();
  await expect(page.getByText('URL is not valid')).toBeVisible();
  await website.fill('https://grace.church');
  const saved = page.waitForResponse(/MemberAccessSettings\/Update/);
  await save.click();
  await saved;

  await page.reload();
  await expect(website).toHaveValue('https://grace.church');
  await expect(text).toHaveText('Welcome home');
  await website.fill('');
  const dashboard = page.getByRole('link', { name: 'Dashboard' });
  await dashboard.click();
  const question = page.getByRole('dialog').filter({ hasText: 'Changes you made may not be saved.' });
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(page).toHaveURL(/MemberAccess/);
  await dashboard.click();
  await question.getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/Dashboard/);
});

test("a member whom a message leads to the staff's pages is told so, and stays at home", async ({ page }) => {
  await signIn(page, 'member');
  for (const address of ['/Core/Member/Index', '/Core/Settings', '/FormsList']) {
    await page.getByRole('link', { name: /^Notifications/ }).click();
    await expect(page).toHaveURL(/Notifications/);
    await page.evaluate((url) => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl(url), address);
    await expect(page.getByText("You can't open this page").last()).toBeVisible();
    await expect(page).toHaveURL(/\/home$/);
  }
});
