import writeExcelFile from 'write-excel-file/node';
import { signedInAsker } from './measure.mjs';

const PEOPLE = 5000;
const ROWS = 20_000;

/** How soon years of giving, brought from another program, are summed up and stored. */
export default async function ({ startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  const ask = await signedInAsker(service);
  // Namesakes would be left out, so the known givers come by their envelopes; every tenth gift is a stranger's.
  const { Data: envelopes } = await ask('Core/Contribution/ListEnvelopes', { Page: 1, PageSize: PEOPLE });
  const rows = Array.from({ length: ROWS }, (_, row) => [
    { value: new Date(Date.UTC(2020, 0, 1 + (row % 1500))), format: 'yyyy-mm-dd' },
    ...(row % 10 ? [null, envelopes[row % envelopes.length].EnvelopeNumber] : [`Guest ${row % 5000}`, null]),
    5 + (row % 400) / 4,
    `Fund ${row % 6}`,
  ]);
  const file = await writeExcelFile([['Date', 'Name', 'Envelope Number', 'Amount', 'Fund'], ...rows]).toBuffer();
  const form = new FormData();
  form.append('files', new File([file], 'gifts.xlsx'));

  const start = performance.now();
  await ask('Core/ImportContribution/UploadDataFile', form);
  const { Contributions: count } = await ask('Core/ImportContribution/GetImportContributionsSummary');
  const summedUp = performance.now();
  await ask('Core/ImportContribution/ImportContributions');
  const imported = performance.now();
  await service.stop();
  if (count !== ROWS) throw new Error(`Only ${count} rows were read.`);
  return [
    { what: `${ROWS} contributions: uploaded and summed up`, value: summedUp - start, unit: 'ms', bar: 5000 },
    { what: `${ROWS} contributions: imported`, value: imported - summedUp, unit: 'ms', bar: 10_000 },
  ];
}
