import type { Locator, Page } from '@playwright/test';
import { button, press } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, confirm, drag, editor, paletteItem } from './builder-steps';

const group = (within: Page | Locator, name: string) => within.getByRole('group', { name, exact: true });
const column = (page: Page, index: number) => page.locator(`#col-${index}`);
const names = (things: Locator) => things.evaluateAll((all) => all.map((one) => one.getAttribute('aria-label')));

async function open(page: Page): Promise<void> {
  await signIn(page, 'administrator', '/Core/ManageMemberFields');
  await expect(group(page, 'Church Life')).toBeVisible();
}

async function save(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect(page.getByText('The settings were saved.')).toBeVisible();
}

test.use({ viewport: { width: 1400, height: 1100 } });

test('a new field that is shown only for one answer appears and vanishes in the person form at once', async ({ page }) => {
  await open(page);
  await expectAccessible(page);
  await pictures(page, 'member-fields');
  await page.getByRole('switch', { name: 'Facebook' }).click();
  await drag(paletteItem(page, 'Section'), group(page, 'In an Emergency'));
  await group(page, 'Untitled Section').getByRole('textbox').fill('Pets');
  const pets = group(page, 'Pets');
  await drag(paletteItem(page, 'Dropdown'), pets.locator('.controls'));

  const title = editor(page).getByRole('textbox', { name: 'Dropdown title' });
  await title.fill(' ');
  await press(editor(page), 'Save');
  await expect(editor(page).getByText('This field is required')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Save Settings' })).toBeDisabled();
  await title.fill('Pet');
  const option = (number: number) => editor(page).getByRole('textbox', { name: `Option ${number}` });
  await option(1).fill('Fish');
  await option(2).fill('');
  await option(1).evaluate((box) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', 'Dog\r\n\r\nCat');
    box.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  await press(editor(page), 'Sort A to Z');
  const handle = button(editor(page), 'Move: Cat');
  await handle.press('ArrowDown');
  await expect(option(2)).toHaveValue('Dog');
  await expect(handle).toBeFocused();
  await handle.press('ArrowUp');
  await expect(option(2)).toHaveValue('Cat');
  await option(4).press('Enter');
  await expect(option(5)).toBeFocused();
  await page.keyboard.type('Bird');
  await expectAccessible(page);
  await pictures(page, 'options-editor');
  await press(editor(page), 'Save');

  await drag(paletteItem(page, 'Text Entry'), group(pets, 'Pet'));
  await editor(page).getByRole('textbox', { name: 'label' }).fill('Name of the Dog');
  await editor(page).getByRole('switch', { name: 'Show only if' }).click();
  await choose(editor(page), 'Field', 'Pet');
  await choose(editor(page), 'Answer is', 'Dog');
  await pictures(page, 'condition-editor');
  await press(editor(page), 'Save');

  await page.getByRole('link', { name: 'People', exact: true }).click();
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await confirm(page, 'Cancel');
  await save(page);
  await expect(page.getByRole('switch', { name: 'Facebook' })).not.toBeChecked();

  await page.getByRole('link', { name: 'People', exact: true }).click();
  await expect(page.getByRole('table')).toBeVisible();
  // Without loading the program anew, which would bring the fields in any case.
  await page.evaluate(`openUrlInModal('/Core/Member/New')`);
  const form = page.getByRole('dialog');
  await form.getByRole('combobox', { name: 'Pet' }).click();
  await expect(page.getByRole('option')).toContainText(['Cat', 'Dog', 'Fish', 'Bird']);
  await page.getByRole('option', { name: 'Dog' }).click();
  await expect(form.getByLabel('Name of the Dog')).toBeVisible();
  await choose(form, 'Pet', 'Cat');
  await expect(form.getByLabel('Name of the Dog')).toHaveCount(0);
  await expect(form.getByLabel('Facebook')).toBeHidden();
});

test('sections and fields are moved, copied and deleted, and stay so after a reload', async ({ page }) => {
  await open(page);
  const [life, emergency] = [group(page, 'Church Life'), group(page, 'In an Emergency')];
  const dependent = group(page, 'Pick-up Place');
  await press(group(page, 'Way to Church'), 'Delete');
  await confirm(page);
  await expect(dependent.getByRole('img', { name: 'Show only if' })).toHaveCount(0);
  await press(page.locator('pn-manage-member-fields'), 'Reset');
  await expect(dependent.getByRole('img', { name: 'Show only if' })).toBeVisible();

  await drag(dependent.locator('.preview'), group(page, 'Way to Church'));
  await press(dependent, 'Duplicate');
  await drag(emergency.locator('pn-com .kind').first(), dependent.first());
  await press(emergency, 'Delete section');
  await confirm(page);
  await drag(life.getByTitle('Move'), column(page, 1));
  const fields = await names(life.locator('pn-com'));
  expect(fields.slice(1, 4)).toEqual(['Pick-up Place', 'Pick-up Place', 'Way to Church']);
  await save(page);

  await page.reload();
  await expect(group(column(page, 1), 'Church Life')).toBeVisible();
  await expect(emergency).toHaveCount(0);
  expect(await names(life.locator('pn-com'))).toEqual(fields);

  const handle = button(life, 'Move: Pick-up Place').first();
  await handle.press('ArrowUp');
  await expect(handle).toBeFocused();
  expect(await names(life.locator('pn-com'))).toEqual([fields[1], fields[0], ...fields.slice(2)]);
  const grip = button(life, 'Move: Church Life');
  for (const [key, index] of [
    ['ArrowUp', 0],
    ['ArrowDown', 1],
  ] as const) {
    await grip.press(key);
    await expect(group(column(page, index), 'Church Life')).toBeVisible();
    await expect(grip).toBeFocused();
  }

  // A column without a section makes one for what is dropped there.
  await drag(paletteItem(page, 'Date'), column(page, 0));
  await expect(group(column(page, 0), 'Untitled Section').locator('pn-com')).toHaveCount(1);

  // A press adds a section below the others, and its name is typed at once.
  await paletteItem(page, 'Section').click();
  await expect(page.locator('.section-header input:focus')).toBeInViewport();
  await page.keyboard.type('Camp');
  await expect(group(column(page, 0), 'Camp')).toBeVisible();
});

test('the page scrolls while a field is held at its edge', async ({ page }) => {
  await open(page);
  const handle = page.locator('#col-0 pn-com .kind').last();
  await handle.hover();
  const scrolled = () => page.getByRole('main').evaluate((main) => main.scrollTop);
  const before = await scrolled();
  const { x, y } = (await handle.boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x + 20, y - 20, { steps: 3 });
  await page.mouse.move(x + 20, (await page.getByRole('main').boundingBox())!.y + 5, { steps: 3 });
  await expect.poll(scrolled).toBeLessThan(before - 100);
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true });

  test('a tap in the menu adds a field, whose editor is in sight', async ({ page }) => {
    await open(page);
    await paletteItem(page, 'Add').tap();
    await page.getByRole('menuitem', { name: 'Numbers' }).tap();
    const label = editor(page).getByRole('textbox', { name: 'label' });
    await expect(label).toBeInViewport();
    await label.fill('Shoe Size');
    await page.locator('pn-header').getByRole('button', { name: 'Save Settings' }).tap();
    await expect(page.getByText('The settings were saved.')).toBeVisible();
    await page.reload();
    await expect(group(group(page, 'Church Life'), 'Shoe Size')).toBeVisible();
  });
});
