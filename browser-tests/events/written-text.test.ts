import type { Locator, Page } from '@playwright/test';
import { ControlType } from '../../src/app/core/enums/enums';
import { demoEvent } from '../booking/steps';
import { expect, pictures, signIn, test } from '../harness/test';

const DOT =
  '<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="300"><rect width="1200" height="300" fill="teal"/></svg>';
const PASTED = `<p>Bring your own lunch.</p>
  <a href="https://example.org" style="position:fixed;inset:0;width:100vw;height:100vh;z-index:9999">Your session has ended, sign in again</a>
  <p style="text-indent:-24pt"><span style="font-family:Symbol">·<span>&nbsp;&nbsp;&nbsp;&nbsp;&nbsp; </span></span>Water</p>
  <ul><li style="text-indent: -0.25in">Sun hat</li></ul>
  <p><img width="1200" height="300" alt="Map" src="data:image/svg+xml,${encodeURIComponent(DOT)}"><img width="300" height="200" alt=""></p>
  <table><tr>${'<td style="min-width:90px">Saturday</td>'.repeat(9)}</tr></table>`;

/** The text covers nothing outside of its place, its bullets are inside, and only its table is scrolled. */
async function expectInPlace(page: Page, text: Locator): Promise<void> {
  await expect(text).toBeVisible();
  const seen = await text.evaluate((box) => {
    const place = box.getBoundingClientRect();
    const root = box.getRootNode() as Document | ShadowRoot;
    const covered = [10, 200, innerHeight - 10].filter((y) => y < place.top || y > place.bottom);
    const picture = box.querySelector('img')!.getBoundingClientRect();
    const isScrolled = ({ scrollWidth, clientWidth }: Element) => scrollWidth > clientWidth;
    return {
      isCovering: covered.some((y) => root.elementFromPoint(innerWidth / 2, y)?.textContent?.startsWith('Your session')),
      isBulletIn: box.querySelector('span')!.getBoundingClientRect().left >= place.left,
      shape: Math.round(picture.width / picture.height),
      emptyFrame: box.querySelectorAll('img')[1].getBoundingClientRect().width,
      isTableScrolled: isScrolled(box.querySelector('table')!),
      isPageScrolled: isScrolled(document.documentElement),
    };
  });
  const expected = { isCovering: false, isBulletIn: true, shape: 4, emptyFrame: 0, isTableScrolled: true };
  expect(seen).toEqual({ ...expected, isPageScrolled: false });
}

test('what somebody pasted into a description stays in its place, for visitors, staff and in forms', async ({
  page,
  service,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  const { id, ask } = await demoEvent(service, 'Weekend Retreat', () => ({ Description: PASTED }));
  await page.goto(`/events/${id}`);
  const text = page.locator('.stored-text', { hasText: 'Bring your own lunch' });
  await expectInPlace(page, text);
  await pictures(page, 'written-event');

  const [{ FromIdEncrypted }] = (await ask('Core/Form/ListForms', {})).Data;
  await page.route('**/GetFormData*', async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    const [field] = answer.ResultData.Model.FormFields;
    answer.ResultData.Model.FormFields.unshift({ ...field, Id: 99, ControlType: ControlType.description, Alias: PASTED });
    await route.fulfill({ response, json: answer });
  });
  await page.goto(`/forms/${FromIdEncrypted}`);
  await expectInPlace(page, text);
  await pictures(page, 'written-form');
  await signIn(page, 'administrator', '/Core/Event?startDate=2026-06-01&endDate=2026-08-31');
  await page.getByRole('link', { name: 'Weekend Retreat' }).click();
  await expectInPlace(page, text);
});
