/*
 * Fills the books with five imported files of 20,000 gifts, then times typical requests against
 * them. The calls go through one signed-in asker, one after another except for a page and its
 * summary, which are asked for together. Each measure gives the median of five runs next to its
 * bar.
 */
import writeExcelFile from 'write-excel-file/node';
import { median, signedInAsker } from './measure.mjs';

const PEOPLE = 5000;
const FILES = 5;
const ROWS = 20_000;
const RUNS = 5;

/** How soon the service answers the list, the charts and a new gift of a church that has kept its books for years. */
export default async function ({ startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  const ask = await signedInAsker(service);
  const books = (method, body) => ask(`Core/Contribution/${method}`, body);

  const { Data: envelopes } = await books('ListEnvelopes', { Page: 1, PageSize: PEOPLE });
  for (let file = 0; file < FILES; file++) {
    // Each file stays within its own year, 2020 to 2024. Row 10 is a gift of "Guest 10" without an
    // envelope; row 11 has no name but the envelope at index 11, the amount 5 + 11 / 4 = 7.75 and
    // "Fund 5".
    const rows = Array.from({ length: ROWS }, (_, row) => [
      { value: new Date(Date.UTC(2020 + file, 0, 1 + (row % 365))), format: 'yyyy-mm-dd' },
      ...(row % 10 ? [null, envelopes[row % envelopes.length].EnvelopeNumber] : [`Guest ${row % 5000}`, null]),
      5 + (row % 400) / 4,
      `Fund ${row % 6}`,
    ]);
    const sheet = await writeExcelFile([['Date', 'Name', 'Envelope Number', 'Amount', 'Fund'], ...rows]).toBuffer();
    const form = new FormData();
    form.append('files', new File([sheet], 'gifts.xlsx'));
    // These three calls pass no file id between them, so one file is carried through before the
    // next is uploaded.
    await ask('Core/ImportContribution/UploadDataFile', form);
    await ask('Core/ImportContribution/GetImportContributionsSummary');
    await ask('Core/ImportContribution/ImportContributions');
  }

  const firstPage = { Page: 1, PageSize: 20 };
  const { Total } = await books('ListContributions', firstPage);
  if (Total < FILES * ROWS) throw new Error(`The books hold only ${Total} gifts.`);
  const { Model, Lists } = await books('InitContribution');
  const gift = { ...Model, IsAnonymous: true, ContributionFunds: [{ FundId: Lists.FundsList[0].Key, Amount: 5 }] };
  // The summary is asked without a body, so a search text has to be repeated in its query.
  const list = (filter, query = '') =>
    Promise.all([books('ListContributions', { ...firstPage, ...filter }), books(`GetContributionsSummary${query}`)]);
  const measures = [
    ['a page with its summary', () => list({}), 500],
    ['a page by name with its summary', () => list({ Sort: { Member: 'MemberName', SortDirection: 0 } }), 500],
    ['a page of a search with its summary', () => list({ SearchText: 'mar' }, '?SearchText=mar'), 500],
    ['the charts', () => books('GetContributionCharts'), 1000],
    ['a gift is saved', () => books('SaveContribution', gift), 150],
  ];
  const results = [];
  // Saving stands last in the list because each of its runs adds a gift to the books that the
  // others read.
  for (const [what, run, bar] of measures) {
    const times = [];
    for (let count = 0; count < RUNS; count++) {
      const start = performance.now();
      await run();
      times.push(performance.now() - start);
    }
    results.push({ what: `${Total} gifts: ${what}`, value: median(times), unit: 'ms', bar });
  }
  await service.stop();
  return results;
}
