import { mkdirSync, rmSync } from 'node:fs';
import { dirname } from 'node:path';
import { parseArgs } from 'node:util';
import { DEMO_PASSWORD, demoAccounts } from './demo/accounts';
import { Store } from './framework/store';
import { startService } from './start';

const SQLITE_BUSY = 5;

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '4300' },
    data: { type: 'string', default: '.data/verezezo.sqlite' },
    memory: { type: 'boolean', default: false },
    reset: { type: 'boolean', default: false },
    people: { type: 'string' },
    host: { type: 'string', multiple: true },
    today: { type: 'string' },
    sparse: { type: 'boolean', default: false },
    static: { type: 'string' },
  },
});

/** Ends where another service has the file: each holds its records in memory, and would undo the other's changes. */
function hasRecords(file: string): boolean {
  try {
    const store = new Store(file);
    try {
      return !store.isEmpty;
    } finally {
      store.close();
    }
  } catch (error) {
    if ((error as { errcode?: number }).errcode !== SQLITE_BUSY) return false;
    console.error(`Verezezo runs already with ${file}. Beside it: npm start -- --port 4400 --data .data/second.sqlite`);
    process.exit(1);
  }
}

if (!values.memory) {
  mkdirSync(dirname(values.data), { recursive: true });
  const isThere = hasRecords(values.data);
  if (values.reset) for (const ending of ['', '-wal', '-shm']) rmSync(values.data + ending, { force: true });
  else if (isThere && values.people) console.log('The demo church stays as it is: --people counts together with --reset only.');
}

const service = await startService({
  port: Number(values.port),
  data: values.memory ? ':memory:' : values.data,
  people: Number(values.people ?? 300),
  client: values.static,
  today: values.today,
  sparse: values.sparse,
  hosts: values.host,
}).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${values.port} is taken. Unless Verezezo runs there already: npm start -- --port 4400`);
  process.exit(1);
});

// Before the address is told: whoever stops the service at once must find its file closed and whole.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => service.stop().then(() => process.exit()));

if (values.port === '0') {
  console.log(JSON.stringify({ port: service.port }));
} else {
  const page = values.static ? service.url : 'http://localhost:4200';
  const opens = values.static ? 'is open' : 'opens, once the client is built,';
  console.log(`\nVerezezo ${opens} at ${page}\n\nSign in to the demo church with the password ${DEMO_PASSWORD} as`);
  for (const { UserName, what } of demoAccounts) console.log(`  ${UserName.padEnd(22)} ${what}`);
  console.log(`\nThe demo church's own site: http://grace.localhost:${new URL(page).port}`);
  console.log(`Messages that would have been sent: ${service.url}/service/outbox\n`);
}
