import { expect, test } from '../harness/test';

test('a map without its pictures shows pins, tells who is in view, and takes a place from a search or a moved pin', async ({
  page,
}) => {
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

test("the pin goes to the device's position, and the map stays as close as it was", async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 30.05, longitude: 31.25 });
  await page.route(/openstreetmap|google/, (route) => route.abort());
  await page.goto('/gallery/map?bare=1');
  const place = page.locator('pn-map').nth(1);
  const tileAt = (zoom: number) => place.locator(`img.leaflet-tile[src*="/${zoom}/"]`).first();
  await expect(tileAt(12)).toBeAttached();
  await place.getByRole('button', { name: 'Zoom in' }).click();
  await expect(tileAt(13)).toBeAttached();
  await expect(place.locator('.leaflet-zoom-anim')).toHaveCount(0);

  await place.locator('.locate').click();
  await expect(page.locator('pre')).toContainText('"Latitude": 30.05');
  await expect(place.locator('.pn-map-pin')).toHaveCount(1);
  await expect(place.locator('img.leaflet-tile[src*="/13/4807/"]').first()).toBeAttached();

  await context.clearPermissions();
  await place.locator('.locate').click();
  await expect(page.getByText("Your location can't be used.")).toBeVisible();
});
