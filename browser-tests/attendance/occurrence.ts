import type { Page } from '@playwright/test';
import { signIn } from '../harness/test';

/** Signs the administrator in and finds the door of an event on that day; the ids are the demo's own. */
export async function occurrenceOf(page: Page, name: string, day = '2026-06-14') {
  const asking = page.waitForRequest(/ListDashboardSchedules/);
  await signIn(page);
  const headers = { Authorization: (await (await asking).allHeaders())['authorization'] };
  const ask = async (method: string, data?: object) => {
    const answer = await page.request.fetch(`/api/${method}`, { headers, data, method: data ? 'POST' : 'GET' });
    return (await answer.json()).ResultData;
  };
  const events: { Id: number; EventName: string }[] = await ask(
    'Meetings/Event/ListEvents?StartDate=2026-01-01&EndDate=2026-12-31',
  );
  const EventId = events.find(({ EventName }) => EventName === name)!.Id;
  const { scheduleId } = await ask(
    `Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${EventId}?eventInstanceDate=${day}`,
  );
  return { EventId, ScheduleId: scheduleId as number, headers, ask, door: `/Meetings/Schedule/QuickAttendance/${scheduleId}` };
}

export const attended = (page: Page, count: number) =>
  page.getByRole('tab', { name: new RegExp(`Attended People\\s\\(${count}\\)`) });
