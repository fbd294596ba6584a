/*
 * Checks the columns of the rate chart on a few handmade records, and that the report index and
 * the data behind it agree on who may see the rate of new people. The first group calls ratePoints
 * directly; the second signs in to one running service that its cases share.
 */
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { FrequencyType, Gender } from '@app/core/enums/enums';
import type { ReportLinkDto } from '@app/shared/link-groups/report-link.dto';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import { Call } from '../framework/call';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { ratePoints } from './rates';

describe('the columns of a rate chart', () => {
  // Only the language and the time are read by ratePoints, hence the cast. The year 2025 ends the
  // yearly chart.
  const call = { language: 'en', now: new Date(2025, 5, 10) } as Call;
  // The days lie on the edges of periods: the end of a year, the seventh and eighth of a month,
  // and a leap day.
  const counted = [
    { day: '2023-12-31', gender: Gender.Male },
    { day: '2024-02-07', gender: Gender.Male },
    { day: '2024-02-08', gender: Gender.Female },
    { day: '2024-02-29', gender: Gender.Unknown },
  ];

  test.each([
    [FrequencyType.Weekly, 5, ['1-7 Feb: 1 0 0', '8-14 Feb: 0 1 0', '29 Feb: 0 0 1']],
    [FrequencyType.Monthly, 12, ['Feb: 1 1 1']],
    [FrequencyType.Yearly, 3, ['2023: 1 0 0', '2024: 1 1 1']],
  ])('frequency %i has %i columns', (frequency, length, filled) => {
    const columns = ratePoints(call, { frequency, year: 2024, month: 2 }, counted).map(
      (point) => `${point.DateKeyString}: ${point.MalesCount} ${point.FemalesCount} ${point.UnknownCount}`,
    );
    // February 2024 has 29 days, so the fifth week is a single day. The years run from 2023 to
    // 2025, the last one empty but counted.
    expect(columns).toHaveLength(length);
    expect(columns.filter((column) => !column.endsWith('0 0 0'))).toEqual(filled);
  });
});

describe('rights', () => {
  let service: RunningService;
  beforeAll(async () => void (service = await startForTest()));
  afterAll(() => service.stop());

  test.each([
    ['admin', true],
    ['leader', false],
    ['member', false],
  ] as const)('the index offers %s the rate of new people only with its data: %s', async (who, isAllowed) => {
    const client = await TestClient.signedIn(service, who);
    const { ResultData } = await client.get<JsonActionResult<ReportLinkDto[]>>('Core/Report/GetReportsLinks');
    const points = await client.get<RateChartPoint[]>('Core/Report/NewMembersRateRead?year=2026&month=1&newMembersRateFilter=4');
    expect(ResultData.flatMap(({ Children }) => Children!).some(({ Url }) => Url.endsWith('NewMembersRate'))).toBe(isAllowed);
    // A refused request is recognised by an answer that is not a list.
    expect(Array.isArray(points)).toBe(isAllowed);
  });
});
