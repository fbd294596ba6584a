import { expect, test } from '../harness/test';

test('a stack has its total only while all series show, and a click names its column', async ({ page }) => {
  await page.goto('/gallery/charts');
  const chart = page.locator('pn-chart .paper').first();
  const total = chart.getByText('37', { exact: true });
  await expect(total).toBeVisible();
  await chart.locator('path[fill="#F5A623"]').first().click();
  await expect(page.getByText('Clicked: Females on 03/03/2024')).toBeVisible();
  // The legend's own click area lies over its text.
  const females = chart.locator('text', { hasText: 'Females' });
  await females.click({ force: true });
  await expect(total).toBeHidden();
  await females.click({ force: true });
  await expect(total).toBeVisible();
  await expect(page.locator('pn-chart').last().locator('no-data-result')).toBeVisible();
});

test('a report filters by days whose other end gives way, and offers no export of nothing', async ({ page }) => {
  await page.goto('/gallery/report');
  const rows = page.getByRole('row').filter({ hasText: 'min' });
  await expect(rows).toHaveCount(4);
  const filter = async (label: string, day: string) => {
    await page.getByLabel(label).fill(day);
    await page.getByRole('button', { name: 'Filter' }).click();
  };
  await filter('End Date', '11/03/2024');
  await expect(rows).toHaveCount(2);
  await filter('Start Date', '12/03/2024');
  await expect(rows).toHaveText([/Daniel Okafor/]);
  await page.getByRole('button', { name: 'Export' }).click();
  await expect(page.getByText('Exported from 2024-03-12')).toBeVisible();
  await filter('End Date', '01/03/2024');
  await expect(page.getByLabel('Start Date')).toHaveValue('01/03/2024');
  await expect(page.getByRole('button', { name: 'Export' })).toBeHidden();
});

test('a person is found by name, and a link is copied, shown as a code and saved', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read']);
  await page.goto('/gallery/links');
  const person = page.getByRole('combobox', { name: 'Person' });
  await expect(person).toHaveValue('Daniel Okafor');
  await person.fill('girg');
  await page.getByRole('option', { name: 'Mariam Girgis' }).click();
  await expect(page.locator('pre')).toContainText('1 from');

  await page.getByRole('button', { name: 'Copy' }).click();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('https://grace.example/forms/a1B2');
  await context.clearPermissions();
  const save = async (place: string) => {
    const saved = page.waitForEvent('download');
    await page.locator(place).getByRole('button', { name: 'Download' }).click();
    return (await saved).suggestedFilename();
  };
  expect(await save('pn-qr-code-content')).toBe('Sunday-15-08-2022.png');
  await page.getByRole('button', { name: 'QR Code' }).click();
  expect(await save('mat-dialog-container')).toBe('Retreat form.png');
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a print holds nothing that could run, and goes through a frame when its window is blocked', async ({ page }) => {
  await page.goto('/gallery/links');
  await page.locator('.block-form').evaluate((card) => card.setAttribute('onmouseover', 'alert(1)'));
  const print = page.getByRole('button', { name: 'Print the card' });
  const opened = page.waitForEvent('popup');
  await print.click();
  const sheet = await opened;
  await expect(sheet).toHaveTitle('Cards </title> & tags');
  await expect(sheet.getByRole('img', { name: '1042' })).toHaveAttribute('src', /^data:image\/png/);
  await expect(sheet.locator('.block-form')).not.toHaveAttribute('onmouseover');

  await page.evaluate(() => {
    window.open = () => null;
    // Stands in for the browser's print dialog, before the program hears of the frame's load.
    const answerPrint = ({ target }: Event) => {
      if (!(target instanceof HTMLIFrameElement)) return;
      const frame = target.contentWindow!;
      frame.print = () => {
        document.body.dataset['printed'] = frame.document.body.innerText;
        frame.dispatchEvent(new Event('afterprint'));
      };
    };
    document.addEventListener('load', answerPrint, true);
  });
  await print.click();
  await expect(page.locator('body')).toHaveAttribute('data-printed', /Mariam Girgis/);
  await expect(page.locator('iframe')).toHaveCount(0);
});
