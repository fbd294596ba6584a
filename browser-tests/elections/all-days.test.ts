import type { Page } from '@playwright/test';
import { changeAnswers } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { followServiceClock } from '../harness/clock';
import { pressLast } from '../harness/steps';
import { expect, expectAccessible, moveClock, pictures, signIn, test } from '../harness/test';
import { day, open, section } from './steps';

const cards = (page: Page) => page.locator('pn-election-person-card');
const homeCard = (page: Page, name: string) => page.locator('pn-member-election-card', { hasText: name });

async function find(page: Page, text: string): Promise<void> {
  await page.getByLabel('Search by name or mobile').fill(text);
  await page.locator('pn-election-nominate').getByRole('button', { name: 'Search' }).click();
}

test('the demo election goes through all its days', async ({ page, browser, service }) => {
  test.slow();
  const board = homeCard(page, 'Church Board Election');
  // The office is another browser, which has answered the same opening questions.
  await page.goto('/Account/Login');
  const storageState = await page.context().storageState();
  const office = await (await browser.newContext({ baseURL: service.url, storageState })).newPage();
  const comeDay = async (offset: number) => {
    await moveClock(page, `${day(offset)}T10:00`);
    await followServiceClock(office.context());
    await open(page, '/home');
  };
  await followServiceClock(office.context());
  await signIn(office);
  await open(office, '/list-elections');
  await pressLast(office, 'Church Board Election');
  const favourite = await section(office, 'Nominated').locator('.name').first().innerText();

  await test.step('nomination', async () => {
    await signIn(page, 'member');
    await board.getByRole('button', { name: 'Nominate Now!' }).click();
    await page.getByLabel('Search by name or mobile').fill('ma ');
    await expect(page.locator('pn-election-nominate').getByRole('button', { name: 'Search' })).toBeDisabled();
    await page.keyboard.press('Enter');
    await expect(page.getByText('At least 3 characters')).toBeVisible();
    await find(page, '王伟');
    await expect(page.getByText('Member not found!')).toBeVisible();
    await find(page, 'zzzz');
    await expect(page.getByText('Member not found!')).toBeVisible();
    await find(page, favourite);
    await cards(page).getByRole('button', { name: 'Nominate' }).click();
    await find(page, favourite);
    await expect(page.getByText("You've already nominated this person before!")).toBeVisible();
    await find(page, 'mar');
    await expect(cards(page).first()).toBeVisible();
    await expectAccessible(page);
    await pictures(page, 'elections-nominate');
    await pressLast(page, 'Next');
    await expect(page.getByRole('button', { name: 'Finish and publish' })).toBeDisabled();
    await page.getByLabel('I Acknowledge All Rules').check();
    await pressLast(page, 'Finish and publish my nomination');
    await expect(page.getByText('Your Nomination has been published successfully!')).toBeVisible();
    await page.goBack();
    await board.getByRole('button', { name: 'View My Nomination' }).click();
    await expect(cards(page)).toHaveText([favourite]);
    // Whose account is newer than the nomination doesn't see the names.
    await changeAnswers(page, /GetMemberNominationDetails/, { NominatedMembers: [] });
    await page.reload();
    await expect(page.getByText('Your Nomination has been published successfully!')).toBeVisible();
  });

  await test.step('the nominee answers', async () => {
    await comeDay(10);
    await pressLast(page, 'View Details');
    const bio = page.getByRole('textbox', { name: 'Bio' });
    await bio.fill('I sing');
    await page.goBack();
    await pressLast(page, 'Cancel');
    await pressLast(page, 'Decline');
    const reason = page.getByRole('textbox', { name: 'Reason for rejection' });
    await expect(reason).toBeVisible();
    await pressLast(page, 'Save');
    await expect(page.getByText('This field is required')).toBeVisible();
    await reason.fill('I am away');
    await pressLast(page, 'Save');
    await expect(page.getByText("You've Rejected the request.")).toBeVisible();
    await pressLast(page, 'Change');
    await pressLast(page, 'Accept');
    await expect(page.getByText("You've accepted the request.")).toBeVisible();
    await expect(bio).toHaveValue('I sing');
    await bio.fill('I <b>sing</b> in the choir.<img alt="" src="x" onerror="throw Error(1)"><style>p{}</style>');
    await pressLast(page, 'Save');
    await expect(page.locator('pn-written-text b')).toHaveText('sing');
    await expect(page.locator('pn-written-text').locator('[onerror], style')).toHaveCount(0);
    await expectAccessible(page);
    await pictures(page, 'elections-vet');
  });

  await test.step('the committee vets', async () => {
    await office.reload();
    const candidates = section(office, 'Candidates');
    await candidates.getByRole('button', { name: 'Bio' }).click();
    await expect(office.getByRole('dialog')).toContainText('I sing in the choir.');
    await expect(office.getByRole('dialog').locator('[onerror]')).toHaveCount(0);
    await pressLast(office, 'Close');
    await candidates.getByRole('button', { name: 'Pending' }).click();
    await candidates.getByRole('button', { name: 'Remove', exact: true }).first().click();
    await office.getByRole('textbox', { name: 'Reason' }).fill('Works in the office');
    await expectAccessible(office);
    await office.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
    await candidates.getByRole('button', { name: 'Removed by Admin' }).click();
    await expect(office.getByRole('dialog')).toContainText('Works in the office');
    await expectAccessible(office);
  });

  await test.step('election day', async () => {
    await comeDay(24);
    await board.getByRole('button', { name: 'Elect Now!' }).click();
    await expect(cards(page)).toHaveCount(1);
    await expect(page.getByRole('button', { name: 'Finish' })).toBeDisabled();
    await pressLast(page, 'Elect');
    // The vote arrives but its answer is lost; sent again, it counts once.
    await page.route(/Election\/Elect\b/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
    await Promise.all([
      page.waitForEvent('requestfailed', (sent) => sent.url().includes('Election/Elect')),
      pressLast(page, 'Finish'),
    ]);
    await pressLast(page, 'Finish');
    await expect(page.getByText('You have successfully elected the below candidates')).toBeVisible();
    await page.goBack();
    await expect(board).toContainText('You elected successfully!');
  });

  await test.step('result day', async () => {
    await comeDay(25);
    await board.getByText('Election Committee').click();
    await expect(cards(page).getByRole('link').first()).toHaveAttribute('href', /^tel:/);
    await expectAccessible(page);
    await pictures(page, 'elections-committee');
    await page.goBack();
    await board.getByRole('button', { name: 'View Result' }).click();
    await expect(cards(page)).toContainText(['1 Votes']);
    await expectAccessible(page);
    await office.reload();
    await expect(section(office, 'Final Result')).toContainText('1/6');
  });
  await office.context().close();
});

test('who may not nominate reads why, and not that nobody has the name', async ({ page }) => {
  await signIn(page, 'member');
  await open(page, '/home');
  await homeCard(page, 'Church Board Election').getByRole('button', { name: 'Nominate Now!' }).click();
  await expect(page.getByLabel('Search by name or mobile')).toBeVisible();
  await moveClock(page, `${day(10)}T10:00`);
  await find(page, 'mar');
  await expect(page.getByText('Nomination is not open today.')).toBeVisible();
  await expect(page.getByText('Member not found!')).toHaveCount(0);
});

test('a link from the page of one election to that of another shows the other', async ({ page, service }) => {
  const { Elections } = await (await serviceClient(service, 'member'))('Member/Election/GetMemberElections');
  await signIn(page, 'member');
  // Only the second has a result yet.
  for (const name of ['Church Board Election', 'Building Committee Election']) {
    const { ElectionChurchId } = Elections.find(({ ElectionName }: { ElectionName: string }) => ElectionName === name);
    await page.evaluate(`window.navigateByUrl('/elections/result/${ElectionChurchId}')`);
    await expect(page.getByRole('heading', { name: 'Successfully Elected Candidates' })).toBeVisible();
  }
  await expect(cards(page).first()).toBeVisible();
});

test('on a phone a voter counts in the title, and cannot choose a seventh', async ({ page }) => {
  // The demo's finished election has seven candidates; the leader did not vote in it.
  await moveClock(page, `${day(-12)}T10:00`);
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn(page, 'leader');
  await open(page, '/home');
  await homeCard(page, 'Building Committee').getByRole('button', { name: 'Elect Now!' }).click();
  await cards(page).getByRole('button', { name: 'Bio' }).first().click();
  await expect(page.getByRole('dialog').locator('pn-written-text')).not.toBeEmpty();
  await page.getByRole('dialog').getByRole('button', { name: 'Back' }).click();
  const free = cards(page).getByRole('button', { name: 'Elect', exact: true });
  for (let chosen = 1; chosen <= 6; chosen++) {
    // The second half of a double press doesn't take the vote back.
    await free.first().dblclick();
    await expect(page.getByText(`Elect (${chosen}/6)`).first()).toBeVisible();
  }
  await expect(free).toBeDisabled();
  await cards(page).getByRole('button', { name: 'Elected' }).first().click();
  await expect(free.last()).toBeEnabled();
  await expectAccessible(page);
  await pictures(page, 'elections-ballot');
  await pressLast(page, 'Finish');
  await expect(cards(page).getByRole('button')).toHaveCount(0);
  await expect(cards(page)).toHaveCount(5);
  await pressLast(page, 'Close');
  await expect(homeCard(page, 'Building Committee')).toContainText('You elected successfully!');
});
