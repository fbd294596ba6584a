import type { Locator, Page } from '@playwright/test';
import { expect, signIn, test } from '../harness/test';

const file = (name: string, mimeType: string, buffer: Buffer) => ({ name, mimeType, buffer });

/** Whether anything is drawn in a part of a canvas, given in shares of its width. */
const isDrawn = (canvas: Locator, from: number, to: number) =>
  canvas.evaluate(
    (element: HTMLCanvasElement, [start, end]) => {
      const { width, height } = element;
      const part = element.getContext('2d')!.getImageData(width * start, 0, width * (end - start), height);
      return new Set(new Uint32Array(part.data.buffer)).size > 1;
    },
    [from, to],
  );

test('a banner keeps its picture when the next file is refused or does not arrive', async ({ page }) => {
  await page.goto('/gallery/files?bare=1');
  await expect(page.getByRole('heading', { name: 'Banner' })).toBeVisible();
  const photo = await page.screenshot();
  const banner = page.locator('pn-image-uploader').first();
  const kept = page.locator('p', { hasText: 'choir.png' });
  const choose = (...chosen: Parameters<typeof file>) => banner.locator('input[type=file]').setInputFiles(file(...chosen));

  await choose('choir.png', 'image/png', photo);
  await expect(kept).toBeVisible();
  await choose('notes.txt', 'text/plain', Buffer.from('Notes'));
  await expect(banner).toContainText('File type not allowed.');
  await choose('large.png', 'image/png', Buffer.alloc(4_000_000));
  await expect(banner).toContainText('The maximum size of the content is 3 MB');
  await page.route('**/UploadFieldFile*', (route) => route.abort());
  await choose('lost.png', 'image/png', photo);
  await expect(banner).toContainText('The file could not be uploaded.');
  await expect(banner.locator('img')).toHaveAttribute('src', `data:image/png;base64,${photo.toString('base64')}`);
  await expect(kept).toBeVisible();
});

test('a banner that is replaced keeps its alternative text', async ({ page }) => {
  await page.goto('/gallery/files?bare=1');
  await expect(page.getByRole('heading', { name: 'Banner' })).toBeVisible();
  const photo = await page.screenshot();
  const banner = page.locator('pn-image-uploader').first();
  const choose = async (opener: Locator, name: string) => {
    const chooser = page.waitForEvent('filechooser');
    await opener.click();
    await (await chooser).setFiles(file(name, 'image/png', photo));
    await expect(page.locator('p', { hasText: name })).toBeVisible();
  };
  await choose(banner.getByRole('button', { name: 'Add Image' }), 'choir.png');
  await banner.getByRole('button', { name: 'Alt Text' }).click();
  await page.getByRole('textbox', { name: 'Alt Text' }).fill('The choir');
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();

  await banner.getByRole('button', { name: 'Edit' }).click();
  await choose(page.getByRole('menuitem', { name: 'Replace Image' }), 'easter.png');
  await expect(banner.getByAltText('The choir')).toBeVisible();
  await banner.getByRole('button', { name: 'Edit' }).click();
  await page.getByRole('menuitem', { name: 'Remove Image' }).click();
  await expect(banner.getByRole('button', { name: 'Add Image' })).toBeVisible();
});

test('a photo is cropped to a small square, and can be chosen again', async ({ page }) => {
  await page.goto('/gallery/files?bare=1');
  const open = async (name: string, content: Buffer) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Choose a photo' }).click();
    await (await chooser).setFiles(file(name, 'image/png', content));
  };
  await expect(page.getByRole('button', { name: 'Choose a photo' })).toBeVisible();
  const photo = await page.screenshot();
  await open('photo.png', Buffer.from('no picture'));
  await expect(page.getByText('File type not allowed.')).toBeVisible();

  await open('photo.png', photo);
  const dialog = page.getByRole('dialog');
  expect(await isDrawn(dialog.locator('canvas'), 0, 1)).toBe(true);
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByAltText('Cropped photo')).toHaveCount(0);

  await open('photo.png', photo);
  await dialog.getByRole('button', { name: 'Rotate left' }).click();
  await dialog.getByRole('slider', { name: 'Zoom' }).press('End');
  await dialog.getByRole('button', { name: 'Apply' }).click();
  const cropped = page.getByAltText('Cropped photo');
  await expect(cropped).toBeVisible();
  expect(await cropped.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])).toEqual([150, 150]);
});

test('a signature keeps its strokes when the phone is turned', async ({ page }) => {
  await page.setViewportSize({ width: 800, height: 900 });
  await page.goto('/gallery/files?bare=1');
  const field = page.locator('pn-signature');
  const canvas = field.locator('canvas');
  const draw = async (from: number, to: number) => {
    await canvas.scrollIntoViewIfNeeded();
    const { x, y, width } = (await canvas.boundingBox())!;
    await page.mouse.move(x + width * from, y + 40);
    await page.mouse.down();
    await page.mouse.move(x + width * to, y + 90, { steps: 5 });
    await page.mouse.up();
  };
  await page.getByRole('button', { name: 'Send' }).click();
  await expect(field).toContainText('This field is required');
  await canvas.click();
  expect(await isDrawn(canvas, 0, 1)).toBe(false);
  await expect(field).toContainText('This field is required');
  await draw(0.6, 0.9);
  await expect(field).not.toContainText('This field is required');

  await page.setViewportSize({ width: 400, height: 900 });
  await expect.poll(() => isDrawn(canvas, 0.5, 1)).toBe(true);
  await draw(0.1, 0.2);
  expect([await isDrawn(canvas, 0, 0.3), await isDrawn(canvas, 0.5, 1)]).toEqual([true, true]);
  await field.getByRole('button', { name: 'Clear' }).click();
  expect(await isDrawn(canvas, 0, 1)).toBe(false);
  await expect(field).toContainText('This field is required');
  await field.getByRole('textbox').fill('Ann Lee');
  await canvas.click();
  expect(await isDrawn(canvas, 0, 1)).toBe(true);
});

test('a letter stays as it was loaded until somebody changes it', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const text = page.locator('.jodit-wysiwyg').first();
  await page.getByRole('button', { name: 'Open in fullsize' }).first().focus();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('textbox', { name: 'Letter' })).toBeFocused();
  await text.getByText('Sunday 10:00').click();
  await page.keyboard.press('End');
  // In Firefox the selection moves before the editor loses the focus.
  await page.evaluate(() =>
    addEventListener('mousedown', ({ target }) => getSelection()!.selectAllChildren(target as Node), {
      capture: true,
      once: true,
    }),
  );
  await page.getByRole('heading', { name: 'Letter' }).click();
  // The editor tidies up behind the scenes for a while.
  await page.waitForTimeout(600);
  await expect(page.getByText('0 changes, as loaded')).toBeVisible();

  await page.getByRole('button', { name: 'Insert [Church]' }).click();
  await expect(page.getByText('1 changes, changed')).toBeVisible();
  await expect(page.locator('pre').first()).toContainText('<li>Sunday 10:00[Church]</li>');
});

test('a key in a letter with pictures has the whole text written out no more than twice', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const text = page.locator('pn-editor').nth(1).locator('.jodit-wysiwyg');
  await text.click();
  await page.keyboard.type('Our camp');
  const count = await text.evaluateHandle((element) => {
    const { get } = Object.getOwnPropertyDescriptor(Element.prototype, 'innerHTML')!;
    const reads = { times: 0 };
    Object.defineProperty(element, 'innerHTML', { get: () => (reads.times++, get!.call(element)) });
    return reads;
  });
  await page.keyboard.press('s');
  await expect(page.locator('pre').nth(1)).toContainText('Our camps');
  expect((await count.jsonValue()).times).toBeLessThan(3);
});

test('taking back the last letter of an input method leaves the one before it in Safari, too', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const text = page.locator('pn-editor').nth(1).locator('.jodit-wysiwyg');
  await text.click();
  await page.keyboard.type('大家');
  // Safari tells of the key once nothing is being composed any more.
  const key = { key: 'Backspace', keyCode: 229, bubbles: true, cancelable: true };
  await text.evaluate((element, key) => element.dispatchEvent(new KeyboardEvent('keydown', key)), key);
  await expect(text).toHaveText('大家');
});

test('a letter’s table is filled by words and Tabs, which leave it behind an empty row', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const editor = page.locator('pn-editor').nth(1);
  const text = editor.locator('.jodit-wysiwyg');
  await text.click();
  await editor.locator('.jodit-toolbar-button_table button').first().click();
  await editor.getByRole('gridcell', { name: '1 by 2' }).click();
  for (const word of ['Friday', 'Arrival', 'Saturday', '', '']) {
    await page.keyboard.type(word);
    await page.keyboard.press('Tab');
  }
  await expect(text).toBeFocused();
  await page.keyboard.press('Tab');
  await expect(text).not.toBeFocused();
  const cells = text.getByRole('cell');
  await expect(cells).toHaveText(['Friday', 'Arrival', 'Saturday', '', '', '']);

  await cells.nth(1).evaluate((cell) => (cell.innerHTML = '<ul><li>Arrival</li><li>Supper</li></ul>'));
  await cells.first().click();
  await page.keyboard.press('Tab');
  await page.keyboard.type(' at 7');
  await expect(text.locator('td > ul > li')).toHaveText(['Arrival', 'Supper at 7']);
});

test('whoever cuts a line of a letter types on in that line', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const text = page.locator('pn-editor').nth(1).locator('.jodit-wysiwyg');
  await text.click();
  await page.keyboard.press('ControlOrMeta+a');
  await page.keyboard.type('Sunday at ten\nin the hall');
  await page.keyboard.press('Shift+Home');
  await page.keyboard.press('ControlOrMeta+x');
  await page.keyboard.type('by the lake');
  await expect(text.locator('p')).toHaveText(['Sunday at ten', 'by the lake']);
});

test('a picture that is dragged into a line of text comes to stand between the paragraphs, with its link', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const editor = page.locator('pn-editor').nth(1).locator('.jodit-wysiwyg');
  await editor.click();
  await page.keyboard.type('A first long line of text');
  await page.keyboard.press('Enter');
  await page.keyboard.type('The second');
  await editor.evaluate((text) => {
    const picture = new Image(40, 40);
    picture.src = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
    text.lastElementChild!.append(picture);
  });
  await dragPicture(page, editor);
  await expect(editor.locator('p')).toHaveText(['A first long line of text', '', 'The second']);
  await expect(editor.locator('p').nth(1).locator('img')).toBeVisible();

  await editor.evaluate((text) => {
    const link = Object.assign(document.createElement('a'), { href: 'https://example.org' });
    const picture = text.querySelector('img')!;
    picture.parentElement!.remove();
    link.append(picture);
    text.lastElementChild!.append(link);
  });
  await dragPicture(page, editor);
  await expect(editor.locator('p')).toHaveText(['A first long line of text', '', 'The second']);
  await expect(editor.locator('p').nth(1).locator('a > img')).toBeVisible();
});

test('a key that deletes or cuts a pressed picture leaves the words that are marked with it', async ({ page }) => {
  await page.goto('/gallery/editor?bare=1');
  const text = page.locator('pn-editor').nth(1).locator('.jodit-wysiwyg');
  await text.click();
  await page.keyboard.type('Our camp');
  await text.evaluate((text) => {
    const picture = new Image(40, 40);
    picture.src = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
    text.prepend(picture);
  });
  for (const key of ['ControlOrMeta+x', 'Delete']) {
    await page.keyboard.press('ControlOrMeta+a');
    await text.locator('img').click();
    await page.keyboard.press(key);
    await expect(text.locator('img')).toHaveCount(0);
    await expect(text).toHaveText('Our camp');
    await page.keyboard.press('ControlOrMeta+v');
  }
  await text.locator('img').click();
  await page.keyboard.press('ControlOrMeta+c');
  await page.keyboard.type('!');
  await expect(text).toContainText('!');
  await expect(text.locator('img')).toHaveCount(1);
});

async function dragPicture(page: Page, editor: Locator): Promise<void> {
  const [from, to] = [await editor.locator('img').boundingBox(), await editor.getByText('A first').boundingBox()];
  await page.mouse.move(from!.x + 20, from!.y + 20);
  await page.mouse.down();
  await page.mouse.move(to!.x + 60, to!.y + 30, { steps: 5 });
  await page.mouse.move(to!.x + 150, to!.y + 8, { steps: 5 });
  await page.mouse.up();
}

test('pictures stand in a text by their address, and Escape leaves a popup but not the dialog', async ({ page }) => {
  await signIn(page);
  await page.goto('/gallery/editor?bare=1');
  // As heavy as a phone's.
  const photo = Buffer.concat([await page.screenshot(), Buffer.alloc(1_000_000)]);
  const insertPicture = async (editor: Locator) => {
    await editor.locator('.jodit-wysiwyg').click();
    const chooser = page.waitForEvent('filechooser');
    await editor.getByRole('button', { name: 'Insert Image' }).click();
    await (await chooser).setFiles(file('choir.png', 'image/png', photo));
  };
  const html = page.locator('pre').last();
  await insertPicture(page.locator('pn-editor').nth(1));
  await expect(html).toContainText(/<img .*src="[\w/]+\.png" loading="lazy" source_id="\d+"/);

  await page.getByRole('button', { name: 'Write in a dialog' }).click();
  const dialog = page.getByRole('dialog');
  // A slow machine: whoever presses "Send" meanwhile would send the letter without the picture.
  await page.evaluate(() => {
    const { decode } = HTMLImageElement.prototype;
    const now = new Promise((done) => addEventListener('decodeNow', done, { once: true }));
    HTMLImageElement.prototype.decode = async function () {
      await now;
      return decode.call(this);
    };
  });
  await insertPicture(dialog);
  await expect(page.getByRole('progressbar')).toBeVisible();
  await page.evaluate(() => dispatchEvent(new Event('decodeNow')));
  await expect(page.getByRole('progressbar')).toBeHidden();
  await expect(html).toContainText('src="data:image/jpeg;base64');
  expect((await html.innerText()).length).toBeLessThan(200_000);
  // A banner leads to the page that was typed, and not to one beside the letter.
  await dialog.locator('.jodit-wysiwyg img').last().click();
  await dialog.getByRole('button', { name: 'Edit' }).click();
  const form = page.locator('.jodit-dialog');
  await form
    .locator('.jodit-form__group')
    .filter({ hasText: /^\s*Link/ })
    .locator('input')
    .click();
  await page.keyboard.type('parish.org/picnic');
  await form.getByRole('button', { name: 'Apply' }).click();
  await expect(html).toContainText('<a href="https://parish.org/picnic"><img');
  await dialog.getByRole('button', { name: 'Insert table' }).click();
  await expect(dialog.locator('.jodit-popup')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(dialog.locator('.jodit-popup')).toHaveCount(0);
  await expect(dialog).toBeVisible();
  await dialog.getByRole('button', { name: 'Insert table' }).press('Enter');
  await page.keyboard.press('Tab');
  await expect(dialog.getByRole('gridcell', { name: '1 by 1', exact: true })).toBeFocused();
});
