// A person's dashboard above an empty dialog, and the two long jobs of a large church: its spreadsheet and its duplicates.
import { median } from './measure.mjs';
import { openPeople } from './people-list.mjs';
import { opening } from './person-editor.mjs';

const RUNS = 5;
const MANY = 20_000;

async function clientOf({ url }) {
  const headers = { 'Content-Type': 'application/json' };
  const call = (method, body) =>
    fetch(`${url}/api/${method}`, { method: body ? 'POST' : 'GET', headers, body: body && JSON.stringify(body) });
  const { ResultData } = await (await call('Account/Login', { UserName: 'admin@demo.church', Password: 'Welcome-2026' })).json();
  headers.Authorization = `Bearer ${JSON.parse(ResultData.Token).access_token}`;
  return call;
}

async function timeOf(request) {
  const start = performance.now();
  await (await request()).arrayBuffer();
  return performance.now() - start;
}

async function dashboardTime(browser, service) {
  const call = await clientOf(service);
  const [person] = await (await call('Core/Member/ListLightMembers?text=')).json();
  const page = await openPeople(browser, service);
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const open = async (id, seen) => (await opening(page, session, `/Core/Member/MemberDashboard/${id}`, seen, { rest: 0 })).first;
  const differences = [];
  for (let run = 0; run < RUNS; run++) {
    const empty = await open(1, 'Apologies');
    differences.push((await open(person.Key, 'Gender')) - empty);
  }
  await page.close();
  return median(differences);
}

export default async function ({ browser, startService }) {
  const usual = await startService('dist');
  const dashboard = await dashboardTime(browser, usual);
  usual.stop();
  const large = await startService('dist', '--people', String(MANY));
  const call = await clientOf(large);
  const spreadsheet = await timeOf(() => call('Core/Member/ListMembers', { OperationType: 2, SelectAll: true }));
  const duplicates = await timeOf(() =>
    call('Core/Member/GetDuplicateMembers?mergeDuplicatesFilter=0&excludeSameFamilyMembers=true'),
  );
  large.stop();
  return [
    { what: "script time for a person's dashboard above an empty dialog", value: dashboard, unit: 'ms', bar: 200 },
    { what: `spreadsheet of ${MANY} people`, value: spreadsheet, unit: 'ms', bar: 5000 },
    { what: `search for duplicates among ${MANY} people`, value: duplicates, unit: 'ms', bar: 2000 },
  ];
}
