import { expect, test } from '../harness/test';

test('a map without its pictures shows pins, tells who is in view, and takes a place from a search or a moved pin', async ({ page }) => {
  await page.route(/openstreetmap|google/, (route) => route.abort());
  await page.goto('/gallery/map?bare=1');
  const people = page.locator('pn-map').first();
  const inView = page.getByRole('list', { name: 'In view' }).getByRole('listitem');
  await expect(inView).toHaveText(['Mariam', 'Mina', 'Sara', 'Amir']);
  await people.getByRole('button', { name: 'Sara' }).click();
  await expect(people.getByText('14 King Street, Alexandria')).toBeVisible();
  await people.getByRole('button', { name: 'Amir' }).press('Enter');
  await expect(people.getByText('15 King Street, Alexandria')).toBeVisible();
  for (const _ of [1, 2]) await people.getByRole('button', { name: 'Zoom in' }).click();
  await expect(inView).not.toHaveCount(4);

  const place = page.locator('pn-map').nth(1);
  const location = page.locator('pre');
  await place.getByRole('combobox', { name: 'Search' }).fill('king street');
  const option = page.getByRole('option').first();
  const address = await option.textContent();
  await option.click();
  await expect(location).toContainText(address!);

  const pin = place.locator('.pn-map-pin');
  const { x, y } = (await pin.boundingBox())!;
  await page.mouse.move(x + 15, y + 15);
  await page.mouse.down();
  await page.mouse.move(x + 75, y + 45, { steps: 5 });
  await page.mouse.up();
  await expect(location).toContainText('"GeoFormattedAddress": ""');
  await expect(place.getByRole('combobox', { name: 'Search' })).toHaveValue('');
});
