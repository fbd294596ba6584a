/*
 * Fills a service with follow-ups through its own API, then times pages of their list and their
 * statistics. One signed-in asker does both, and the requests run one after another, so that none
 * competes with the next. Each figure is the median of five runs.
 */
import { median, signedInAsker } from './measure.mjs';

const PEOPLE = 5000;
const FOLLOW_UPS = 50_000;
const RUNS = 5;

/** How soon the service answers a page of the follow-up list and the statistics of a church that has kept them for years. */
export default async function ({ startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  const ask = await signedInAsker(service);
  async function time(method, body) {
    const times = [];
    for (let run = 0; run < RUNS; run++) {
      const start = performance.now();
      await ask(method, body);
      times.push(performance.now() - start);
    }
    return median(times);
  }

  const { Model } = await ask('Core/FollowUp/NewFollowUp');
  const everybody = await ask('Core/Member/ListMembers', { OperationType: 6, SelectAll: true });
  const SelectedMemberIds = everybody.map(({ Key }) => Number(Key));
  // Each round asks for a follow-up for every listed member, so the total is reached in whole
  // rounds: with 5000 members, ten.
  for (let round = 0; round * everybody.length < FOLLOW_UPS; round++) {
    // The rounds lie 30 days apart, going back from today. Rounds 0, 3, 6 and so on stay open, and
    // the others are done.
    const day = new Date(Date.now() - round * 30 * 86_400_000).toISOString().slice(0, 10);
    await ask('Core/FollowUp/Create', { ...Model, Date: day, IsDone: round % 3 > 0, SelectedMemberIds });
  }
  const firstPage = { Page: 1, PageSize: 20 };
  const { Total } = await ask('Core/FollowUp/List', firstPage);
  const { MinistryGroupVms } = await ask('Core/Report/InitializeFollowupStatisticsReportPage');
  // The groups' statistics need a ministry that has groups, so the first such one is taken.
  const { MinistryId } = MinistryGroupVms.find((one) => one.MinistryGroups.length);
  const measures = [
    ['a page of the list', 'FollowUp/List', firstPage, 300],
    ['a page by name', 'FollowUp/List', { ...firstPage, Sort: { Member: 'MemberFullName' } }, 300],
    ['a page of a search', 'FollowUp/List', { ...firstPage, SearchText: 'mar' }, 300],
    ['statistics of all ministries', 'Report/ListFollowupStatisticsGrid', { MinistryId: -1 }, 1000],
    ['statistics of the groups', 'Report/ListFollowupStatisticsGrid', { MinistryId }, 1000],
  ];
  const results = [];
  for (const [what, method, body, bar] of measures) {
    results.push({ what: `${Total} follow-ups: ${what}`, value: await time(`Core/${method}`, body), unit: 'ms', bar });
  }
  await service.stop();
  return results;
}
