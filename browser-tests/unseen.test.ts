import type { Page } from '@playwright/test';
import { AttendeeType } from '@app/core/enums/enums';
import { formPath } from './forms/steps';
import { newPerson, serviceClient } from './harness/client';
import { button, press, pressInDialog, pressLast } from './harness/steps';
import { expect, signIn, test } from './harness/test';
import { openDialog } from './people/open-dialog';

const PICTURE = 'public/assets/images/favico.png';
const openEvent = (page: Page, id: number) => openDialog(page, 'ManageSchedule', `/Meetings/Schedule/Edit/${id}`);

async function newEvent(ask: Awaited<ReturnType<typeof serviceClient>>, parts: object = {}): Promise<number> {
  const { CalendarsList } = await ask('Meetings/Event/InitEventPage');
  const span = { StartDate: '2026-07-10T18:00', EndTime: '2026-07-12T12:00' };
  return ask('Meetings/Event/Create', { Name: 'Retreat', ...span, CalendarId: CalendarsList[0].Id, ...parts });
}

test("a group leader ticks one more group, and the event stays in the groups that they don't lead", async ({ page, service }) => {
  const ask = await serviceClient(service);
  const asLeader = await serviceClient(service, 'leader');
  const groupsOf = async (one: typeof ask): Promise<{ Key: number; Value: string }[]> =>
    (await one('Meetings/Event/InitEventPage')).GroupsList;
  const all = await groupsOf(ask);
  const { CurrentMembeId: MemberId } = await asLeader('Account/GetCurrentUserSettings');
  const attendance = { AttendeeType: AttendeeType.Groups, Managers: [{ MemberId }] };
  // Only who manages an event may open the editor.
  await newEvent(ask, { ...attendance, SelectedGroups: [all[0].Key] });
  const [own, another] = await groupsOf(asLeader);
  const others = all.map(({ Key }) => Key).filter((id) => id !== own.Key && id !== another.Key);
  const id = await newEvent(ask, { ...attendance, SelectedGroups: [own.Key, ...others] });

  await signIn(page, 'leader');
  const editor = await openEvent(page, id);
  await editor.locator('#event-groups').click();
  await page.getByRole('option', { name: another.Value }).click();
  await page.keyboard.press('Escape');
  await press(editor, 'Save');
  await expect(editor).toBeHidden();
  const { SelectedGroups } = await ask(`Meetings/Event/Edit?eventId=${id}`);
  expect(SelectedGroups.map(String).sort()).toEqual([own.Key, another.Key, ...others].map(String).sort());
});

test('a relative is saved, and the family gets the home phone only when it was changed', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const spouse = await newPerson(ask, 'Zoe', { Telephone: '703 555 0101' });
  const { Id } = await newPerson(ask, 'Zadok', {
    Telephone: '703 555 0102',
    FamilyMembers: [
      { IsCurrentMember: true, FamilyRole: 2 },
      { MemberId: spouse.Id, FamilyRole: 3 },
    ],
  });
  await signIn(page);
  const change = async (field: string, value: string) => {
    const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
    const box = person.getByRole('checkbox', { name: 'Apply home phone to all family members' });
    await expect(person.getByRole('textbox', { name: field })).toBeVisible();
    await expect(box).toHaveCount(0);
    await person.getByRole('textbox', { name: field }).fill(value);
    if (field === 'Home Phone' && value) await expect(box).toBeChecked();
    else await expect(box).toHaveCount(0);
    await press(person, 'Save');
    await expect(person).toBeHidden();
    await expect(page).toHaveURL(/Dashboard$/);
    return (await ask(`Core/Member/Edit?id=${spouse.Id}`)).Model.Telephone;
  };
  expect(await change('First Name', 'Zadock')).toBe('703 555 0101');
  expect(await change('Home Phone', '')).toBe('703 555 0101');
  expect(await change('Home Phone', '703 555 0103')).toBe('703 555 0103');
});

test('the event editor waits for its picture, and moves the end and the sessions with its first day', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const session = { Subject: 'Welcome', StartDateTime: '2026-07-11T09:00', EndDateTime: '2026-07-11T10:00' };
  const id = await newEvent(ask, { Sessions: [session] });
  await signIn(page);
  const editor = await openEvent(page, id);
  await editor.locator('#event-day').fill('07/09/2026');
  await editor.locator('#event-day').blur();
  for (let turn = 0; turn < 2; turn++) await editor.getByRole('switch', { name: 'Multi-day event' }).click();
  await expect(editor.locator('#event-last-day')).toHaveValue('07/11/2026');

  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  await page.route(/Event\/UploadFile/, (route) => arrived.then(() => route.continue()));
  await editor.getByRole('switch', { name: 'Image & Description' }).click();
  await editor.locator('pn-image-uploader input[type=file]').setInputFiles(PICTURE);
  await expect(button(editor, 'Save')).toBeDisabled();
  arrive();
  await press(editor, 'Save');
  await expect(editor).toBeHidden();
  expect(await ask(`Meetings/Event/Edit?eventId=${id}`)).toMatchObject({
    StartDate: expect.stringMatching(/^2026-07-09T18:00/),
    EndTime: expect.stringMatching(/^2026-07-11T12:00/),
    EventPhotoAttachment: { Path: expect.stringMatching(/./) },
    Sessions: [{ StartDateTime: expect.stringMatching(/^2026-07-10T09:00/) }],
  });
});

test('a form that was cleared asks for its mandatory name again', async ({ page, service }) => {
  await page.goto(await formPath(service, 'Camp Registration'));
  const name = page.getByRole('textbox', { name: 'First Name' });
  await name.fill('Noa');
  // The signature has one of its own.
  await pressLast(page, 'Clear');
  await pressInDialog(page, 'Clear');
  await expect(name).toBeEmpty();
  const sent: string[] = [];
  page.on('request', (request) => request.url().includes('SaveUserEntry') && sent.push(request.url()));
  await press(page, 'Submit');
  await expect(name).toHaveAttribute('aria-invalid', 'true');
  expect(sent).toEqual([]);
});

test('a picture that was picked in the settings goes with Reset', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Settings');
  const picture = page.locator('pn-manage-photo img.picture');
  const before = await picture.getAttribute('src');
  await page.locator('pn-manage-photo input[type=file]').setInputFiles(PICTURE);
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Save|Crop|Apply|OK|Done/ })
    .click();
  await expect(picture).toHaveAttribute('src', /^(data|blob):/);
  await press(page, 'Reset');
  await expect(picture).toHaveAttribute('src', before!);
});
