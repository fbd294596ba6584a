import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import { RunningService } from '../start';
import { DemoUser, startForTest, TestClient } from '../testing/client';

let service: RunningService;

beforeAll(async () => (service = await startForTest()));
afterAll(() => service.stop());

async function dashboardOf(user: DemoUser) {
  const client = await TestClient.signedIn(service, user);
  const widgets: { Model: { Widget: string }; CardValue: DashboardCard }[] = (
    await client.get('Core/Dashboard/GetDashboardWidgets')
  ).ResultData;
  return { client, cards: Object.fromEntries(widgets.map(({ Model, CardValue }) => [Model.Widget, CardValue])) };
}

test('the month’s gifts and attendance are the figures of the pages behind the cards', async () => {
  const { client, cards } = await dashboardOf('admin');
  const days = new URL(cards['contributions'].PageUrl, service.url).searchParams;
  const summary = await client.get(`Core/Contribution/GetContributionsSummary?From=${days.get('from')}&To=${days.get('to')}`);
  expect(cards['contributions'].CardValue).toBeGreaterThan(0);
  expect(cards['contributions'].CardValue).toBe(Number(String(summary.ResultData.TotalAmount).replace(/[$,]/g, '')));

  const [year, month] = days.get('to')!.split('-').map(Number);
  const rate = (await client.get<RateChartPoint[]>(`Meetings/Report/AttendanceRateRead?year=${year}`))[month - 1];
  expect(cards['attendance'].CardValue).toBeGreaterThan(0);
  expect(cards['attendance'].CardValue).toBe(rate.MalesCount + rate.FemalesCount + rate.UnknownCount);
});

test('nobody gets a card whose page would refuse them, and a leader counts the own groups', async () => {
  const { client, cards } = await dashboardOf('leader');
  expect(Object.keys(cards)).toEqual(['people', 'newPeople', 'birthdays', 'groups', 'baptisms']);
  expect(cards['groups'].CardValue).toBe((await client.get('Core/Group/List')).ResultData.DataSource.Total);
  expect((await dashboardOf('member')).cards).toEqual({});
});
