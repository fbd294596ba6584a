import type { Locator, Page } from '@playwright/test';
import { demoEvent, eventId } from '../booking/steps';
import { changeAnswers, loseAnswer } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { openDialog } from '../people/open-dialog';

const openEditor = (page: Page, address: string) => openDialog(page, 'ManageSchedule', `/Meetings/Schedule/${address}`);
const turn = (editor: Locator, name: string) => editor.getByRole('switch', { name, exact: true }).click();
const pressSave = (editor: Locator) => editor.getByRole('button', { name: 'Save' }).click();

async function choose(editor: Locator, name: string, option: string): Promise<void> {
  await editor.getByRole('combobox', { name }).click();
  await editor.page().getByRole('option', { name: option }).click();
}

/** Saves a new event and gives its id. */
async function create(editor: Locator): Promise<number> {
  const answer = editor.page().waitForResponse(/Event\/Create/);
  await pressSave(editor);
  const { ResultData } = await (await answer).json();
  await expect(editor).toBeHidden();
  return ResultData;
}

test('a repeating event opens again with its rule, which a changed occurrence locks, and its copy lasts as long', async ({
  page,
}) => {
  await signIn(page);
  const editor = await openEditor(page, 'New?day=2031-03-04T19:00');
  await turn(editor, 'Repeats');
  await choose(editor, 'Repeats', 'Every 2 Weeks');
  await pressSave(editor);
  await expect(editor.getByText('This field is required')).toBeVisible();
  await expect(editor.getByText('Choose at least one day')).toBeVisible();
  await editor.getByLabel('Title').fill('Prayer Circle');
  await editor.getByRole('checkbox', { name: 'Tuesday' }).check();
  await editor.getByRole('checkbox', { name: 'The end date of the repeat' }).check();
  await editor.locator('#repeat-end').fill('06/06/2031');
  const id = await create(editor);

  // Another service may leave out the event's id, and tell of its payment.
  await changeAnswers(page, /Schedule\/Edit/, { EventId: 0, EventPayment: { IsAllowPayment: true, Tickets: [] } });
  await openEditor(page, `EditInstance?id=${id}&isVirtual=true&instanceDate=2031-03-18`);
  await expect(editor.getByLabel('Title')).toHaveValue('Prayer Circle');
  await editor.getByLabel('Title').fill('Prayer Walk');
  const update = page.waitForRequest(/Schedule\/Update/);
  await pressSave(editor);
  expect((await update).postDataJSON()).toMatchObject({
    EventId: id,
    EventPayment: null,
    StartDate: '2031-03-18T19:00',
    WeeklyRecurrentEvent: { StartDateTime: '2031-03-04T19:00' },
  });
  await expect(editor).toBeHidden();

  await openEditor(page, `Edit/${id}`);
  await expect(editor.getByLabel('Title')).toHaveValue('Prayer Circle');
  await expect(editor.getByRole('combobox', { name: 'Repeats' })).toHaveText('Every 2 Weeks');
  await expect(editor.getByRole('checkbox', { name: 'Tuesday', checked: true })).toBeDisabled();
  await expect(editor.locator('#repeat-end')).toHaveValue('06/06/2031');

  // Others' groups aren't offered to a group leader.
  await changeAnswers(page, /Event\/Edit/, { HaveExistingBookings: true, AttendeeType: 2, SelectedGroups: [987654] });
  await openEditor(page, `New/${id}`);
  await editor.locator('#event-day').fill('03/02/2032');
  await turn(editor, 'Registration');
  await expect(editor.locator('#repeat-end')).toHaveValue('06/04/2032');
  await expect(editor.getByRole('switch', { name: 'Enable Ticket Payment' })).toBeEnabled();
  await pressSave(editor);
  await expect(editor.getByText('This field is required')).toBeVisible();
});

test("tonight's event that is put off to a day without its year comes next spring, not last", async ({ page }) => {
  await signIn(page);
  const editor = await openEditor(page, 'New?day=2026-06-10T19:00');
  await editor.getByLabel('Title').fill('Concert');
  await openEditor(page, `Edit/${await create(editor)}`);
  await expect(editor.getByLabel('Title')).toHaveValue('Concert');
  const day = editor.locator('#event-day');
  await day.fill('4/5');
  await day.press('Tab');
  await expect(day).toHaveValue('04/05/2027');
});

test('a paid event with a session and a manager is saved, and can be copied', async ({ page }) => {
  await signIn(page);
  const editor = await openEditor(page, 'New?day=2031-03-04T19:00');
  await editor.getByLabel('Title').fill('Gala');
  await turn(editor, 'Registration');
  await turn(editor, 'Enable Ticket Payment');
  await editor.getByRole('button', { name: 'Add Ticket Type' }).click();
  await editor.getByLabel('Ticket Price').first().fill('12.5');
  await editor.getByLabel('Ticket Name').first().fill('Child');
  await editor.getByLabel('Ticket Name').last().fill('Adult');
  await editor
    .getByRole('button', { name: /^Move:/ })
    .last()
    .press('ArrowUp');
  await turn(editor, 'Enable Print Name Tags For Child And Parents');
  await editor.getByRole('button', { name: 'Preview' }).click();
  await expect(editor.getByText('A3224')).toHaveCount(2);
  await turn(editor, 'Managers');
  await editor.getByRole('combobox', { name: 'Name', exact: true }).click();
  await page.getByRole('option').first().click();
  await editor.getByRole('button', { name: 'Add', exact: true }).click();

  await editor.getByRole('button', { name: 'Add Session' }).click();
  await editor.getByRole('textbox', { name: 'Topic' }).fill('Welcome');
  const start = editor.getByRole('combobox', { name: 'Starts' });
  const time = await start.inputValue();
  await start.fill('');
  await editor.getByRole('combobox', { name: 'Ends' }).click();
  // The press in vain leads to what is missing, although a list is open.
  await editor.getByRole('button', { name: 'Save' }).click({ delay: 100 });
  await expect(start).toBeFocused();
  await start.fill(time);
  await pressSave(editor);
  await editor.getByRole('button', { name: /: Welcome/ }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await editor.getByRole('textbox', { name: 'Topic' }).fill('Never saved');
  await editor.getByRole('button', { name: 'Cancel' }).click();
  const id = await create(editor);

  await openEditor(page, `New/${id}`);
  await expect(editor.getByLabel('Ticket Name').first()).toHaveValue('Adult');
  await expect(editor.getByLabel('Ticket Price').last()).toHaveValue(/12\.50/);
  await expect(editor.getByRole('cell', { name: 'Welcome', exact: true })).toBeVisible();
  await expect(editor.getByRole('button', { name: /^Remove: / })).toHaveCount(1);
  await expectAccessible(page);
  await expect(page).toHaveURL(new RegExp(`/Core/EventDetails/${await create(editor)}\\?startDate=2031-03-04$`));
});

test('a picture, a place, a donation and dragged tickets come back as they were saved', async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 40.75, longitude: -73.99 });
  await page.setViewportSize({ width: 1400, height: 1500 });
  await signIn(page);
  const editor = await openEditor(page, 'New?day=2031-03-04T19:00');
  await editor.getByLabel('Title').fill('Harvest Dinner');
  await turn(editor, 'Image & Description');
  const uploaded = page.waitForResponse(/Event\/UploadFile/);
  await editor.locator('pn-image-uploader input[type=file]').setInputFiles('public/assets/images/favico.png');
  await uploaded;
  await editor.getByRole('textbox', { name: 'Description' }).fill('Bring a dish');
  await turn(editor, 'Registration');
  await turn(editor, 'Enable Ticket Payment');
  await editor.getByRole('button', { name: 'Add Ticket Type' }).click();
  await editor.getByLabel('Ticket Name').first().fill('Child');
  await editor.getByLabel('Ticket Name').last().fill('Adult');
  const handles = editor.getByRole('button', { name: /^Move:/ });
  await handles.last().hover();
  const top = (await handles.first().boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(top.x + top.width / 2, top.y, { steps: 10 });
  await page.mouse.up();
  await expect(editor.getByLabel('Ticket Name').first()).toHaveValue('Adult');
  await turn(editor, 'Enable Donation');
  await pressSave(editor);
  await expect(editor.getByText('This field is required')).toHaveCount(2);
  await editor.getByLabel('Donation Title').fill('For the roof');
  await editor.getByLabel('Suggested Amount').fill('15');
  await choose(editor, 'Fund', 'Building');
  await turn(editor, 'Location');
  await editor.locator('pn-map .locate').click();
  await expect(editor.locator('.leaflet-marker-icon')).toBeVisible();
  const id = await create(editor);

  await openEditor(page, `Edit/${id}`);
  await expect(editor.getByLabel('Ticket Name').first()).toHaveValue('Adult');
  await expect(editor.getByLabel('Suggested Amount')).toHaveValue(/15\.00/);
  await expect(editor.getByRole('combobox', { name: 'Fund' })).toContainText('Building');
  await expect(editor.locator('.leaflet-marker-icon')).toBeAttached();
  await expect(editor.locator('pn-editor')).toContainText('Bring a dish');
  await expectAccessible(page);
  await pictures(page, 'editor-upper');
  await pressSave(editor);
  await expect(editor).toBeHidden();
  await page.goto(`/Core/EventDetails/${id}`);
  await expect(page.locator('pn-event-info img')).toHaveJSProperty('complete', true);
  await expect(page.locator('pn-event-info iframe')).toHaveAttribute('src', /40\.75/);
  await context.clearPermissions();
});

test('a form that is made from within the editor can be chosen at once', async ({ page }) => {
  await signIn(page);
  const editor = await openEditor(page, 'New?day=2031-03-04T19:00');
  await editor.getByLabel('Title').fill('Camp');
  await turn(editor, 'Registration');
  await editor.getByRole('combobox', { name: 'Request Extra Info' }).click();
  await page.getByText('Create New Form').click();
  const builder = page.getByRole('dialog').last();
  await builder.getByRole('textbox', { name: 'Form Name' }).fill('Allergies');
  await builder.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(builder.getByLabel('You can now start sharing')).toBeVisible();
  await builder.getByRole('button', { name: 'Close' }).first().click();
  await page.getByRole('option', { name: 'Allergies' }).click();
  await expect(editor.getByRole('combobox', { name: 'Request Extra Info' })).toHaveText('Allergies');
  await expect(editor.getByLabel('Title')).toHaveValue('Camp');
});

test('an end before the start, a lost connection and a refusal each keep what was typed', async ({ page }) => {
  await signIn(page);
  const editor = await openEditor(page, 'New?day=2031-03-04T23:30');
  await editor.getByLabel('Title').fill('Vigil');
  // Half an hour later is another day.
  await turn(editor, 'Multi-day event');
  await expect(editor.getByText('The end must be after the start')).toBeVisible();
  await turn(editor, 'Multi-day event');

  await page.route(/Event\/Create/, (route) => route.abort(), { times: 1 });
  await Promise.all([page.waitForEvent('requestfailed'), pressSave(editor)]);
  await page.route(/Event\/Create/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not today' } }), { times: 1 });
  await pressSave(editor);
  await expect(page.getByText('Not today')).toBeVisible();
  await expect(editor.getByLabel('Title')).toHaveValue('Vigil');
  expect(await create(editor)).toBeGreaterThan(0);
});

test('two tabs change one event, and each leaves what the other did', async ({ page, context, service }) => {
  const { ask, ScheduleId } = await demoEvent(service, 'Weekend Retreat');
  const Id = await eventId(ask, 'Weekend Retreat');
  const managers = (await ask(`Meetings/Event/Edit?eventId=${Id}`)).Managers.length;
  await signIn(page);
  const editor = await openEditor(page, `Edit/${Id}`);
  await expect(editor.getByLabel('Ticket Name')).toHaveCount(2);
  const other = await context.newPage();
  await signIn(other);
  const otherEditor = await openEditor(other, `Edit/${Id}`);
  await otherEditor.getByRole('button', { name: 'Add Ticket Type' }).click();
  await otherEditor.getByLabel('Ticket Name').last().fill('Student');
  await otherEditor.getByLabel('Ticket Price').last().fill('60');
  await otherEditor.getByRole('combobox', { name: 'Name', exact: true }).click();
  await other.getByRole('option').last().click();
  await otherEditor.getByRole('button', { name: 'Add', exact: true }).click();
  await otherEditor.getByRole('button', { name: 'Add Session' }).click();
  await otherEditor.getByRole('textbox', { name: 'Topic' }).fill('Welcome');
  await pressSave(otherEditor);
  await pressSave(otherEditor);
  await expect(otherEditor).toBeHidden();

  await editor.getByLabel('Title', { exact: true }).fill('Summer Retreat');
  await editor.getByRole('button', { name: 'Add Session' }).click();
  await editor.getByRole('textbox', { name: 'Topic' }).fill('Farewell');
  await pressSave(editor);
  await loseAnswer(page, /Event\/Update/);
  await Promise.all([page.waitForEvent('requestfailed'), pressSave(editor)]);
  await pressSave(editor);
  await expect(editor).toBeHidden();
  const stored = await ask(`Meetings/Event/Edit?eventId=${Id}`);
  expect(stored).toMatchObject({
    Name: 'Summer Retreat',
    EventPayment: { Tickets: [{ Label: 'Adult' }, { Label: 'Child' }, { Label: 'Student', Price: 60 }] },
  });
  expect(stored.Managers).toHaveLength(managers + 1);
  expect(stored.Sessions.map(({ Subject }: { Subject: string }) => Subject).sort()).toEqual(['Farewell', 'Welcome']);
  expect((await ask('Meetings/Event/GetTicketsPaymentList', { ScheduleId })).Paid).toBeGreaterThan(0);
});

test('two people move a camp: it lies as the last one put it, with its sessions, and no corrected hour moves it', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const Id = await eventId(ask, 'Weekend Retreat');
  const withoutSeconds = (record: object) => JSON.parse(JSON.stringify(record).replaceAll(/(T\d\d:\d\d)[:\d-]+/g, '$1'));
  const stored = async () => withoutSeconds(await ask(`Meetings/Event/Edit?eventId=${Id}`));
  const campFrom = (day: number, Subject: string) => {
    const at = (days: number, time: string) => `2026-08-${String(day + days).padStart(2, '0')}T${time}`;
    const session = { Subject, StartDateTime: at(1, '10:00'), EndDateTime: at(1, '11:00') };
    return { StartDate: at(0, '18:00'), EndTime: at(2, '12:00'), Sessions: [session] };
  };
  await ask('Meetings/Event/Update', { ...(await stored()), ...campFrom(1, 'Talk') });
  const first = await stored();
  await signIn(page);
  const editor = await openEditor(page, `Edit/${Id}`);
  await editor.locator('#event-day').fill('08/08/2026');
  await editor.locator('#event-day').press('Tab');
  await expect(editor.locator('#event-last-day')).toHaveValue('08/10/2026');
  const moved = campFrom(15, 'Long talk');
  await ask('Meetings/Event/Update', { ...first, ...moved, Sessions: [{ ...first.Sessions[0], ...moved.Sessions[0] }] });
  await pressSave(editor);
  await expect(editor).toBeHidden();
  expect(await stored()).toMatchObject(campFrom(8, 'Long talk'));

  await openEditor(page, `Edit/${Id}`);
  await editor.locator('#event-to').fill('1:00 PM');
  await editor.locator('#event-to').press('Tab');
  await ask('Meetings/Event/Update', {
    ...(await stored()),
    ...moved,
    Sessions: [{ ...first.Sessions[0], ...moved.Sessions[0] }],
  });
  await pressSave(editor);
  await expect(editor).toBeHidden();
  expect(await stored()).toMatchObject({ ...moved, EndTime: '2026-08-17T13:00' });
});

test('what a colleague has written into a description meanwhile is replaced only when that is meant', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const Id = await eventId(ask, 'Weekend Retreat');
  const stored = () => ask(`Meetings/Event/Edit?eventId=${Id}`);
  await signIn(page);
  const editor = await openEditor(page, `Edit/${Id}`);
  const text = editor.getByRole('textbox', { name: 'Description' });
  await expect(text).toContainText('by the lake');
  await text.press('Control+End');
  await text.pressSequentially(' Bring a towel.');
  await ask('Meetings/Event/Update', { ...(await stored()), Description: '<p>The bus leaves at five.</p>' });
  for (const [answer, kept, MaxSeats] of [
    ['Cancel', 'bus', 70],
    ['Save', 'towel', 80],
  ] as const) {
    await pressSave(editor);
    const question = page.getByRole('dialog').filter({ hasText: 'Somebody else has changed this text' }).last();
    await expect(question).toBeVisible();
    // Others go on while the question stands there.
    await ask('Meetings/Event/Update', { ...(await stored()), MaxSeats });
    await question.getByRole('button', { name: answer, exact: true }).click();
    await expect.poll(async () => (await stored()).Description).toContain(kept);
    expect(await stored()).toMatchObject({ MaxSeats });
  }
  await expect(editor).toBeHidden();
});

test('an end that was stored before its start is saved as the editor puts it right', async ({ page, service }) => {
  const { ask } = await demoEvent(service, 'Weekend Retreat', () => ({
    StartDate: '2026-08-01T10:00',
    EndTime: '2026-08-01T12:00',
  }));
  const Id = await eventId(ask, 'Weekend Retreat');
  await changeAnswers(page, /Event\/Edit/, { EndTime: '2026-08-01T09:00:00' });
  await signIn(page);
  const editor = await openEditor(page, `Edit/${Id}`);
  await expect(editor.locator('#event-to')).toHaveValue(/10:30/);
  await pressSave(editor);
  await expect(editor).toBeHidden();
  expect((await ask(`Meetings/Event/Edit?eventId=${Id}`)).EndTime).toContain('2026-08-01T10:30');
});

test('an event that no longer takes the whole day is saved with the times on the screen', async ({ page, service }) => {
  const { ask } = await demoEvent(service, 'Weekend Retreat', () => ({
    StartDate: '2026-08-01T00:00',
    EndTime: '2026-08-01T00:00',
    IsAllDayEvent: true,
  }));
  const Id = await eventId(ask, 'Weekend Retreat');
  await signIn(page);
  const editor = await openEditor(page, `Edit/${Id}`);
  await turn(editor, 'All day event');
  await expect(editor.locator('#event-to')).toHaveValue(/12:30/);
  await pressSave(editor);
  await expect(editor).toBeHidden();
  const stored = await ask(`Meetings/Event/Edit?eventId=${Id}`);
  expect(stored).toMatchObject({ IsAllDayEvent: false, EndTime: expect.stringContaining('2026-08-01T00:30') });
});
