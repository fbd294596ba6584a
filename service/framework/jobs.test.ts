import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { churchServices } from '../admin/records';
import { RunningService } from '../start';
import { startForTest } from '../testing/client';
import { daysFrom, dayText } from './days';
import { Job, job } from './jobs';
import { kind, Stored } from './store';

const turns = kind<Stored & { Day: string }>('turn');

const weekly: Job<{ fails: boolean }> = job('weeklyForTest', (call, data, dueOn) => {
  call.store.add(turns, { Day: dayText(dueOn) });
  if (data.fails) throw new Error('As the test asked.');
  weekly.schedule(call, daysFrom(dueOn, 7), data);
});

const schedule = ({ store }: RunningService, fails: boolean) =>
  weekly.schedule({ store, churchService: store.all(churchServices)[0] }, new Date('2026-06-11T09:00'), { fails });
const days = ({ store }: RunningService) => store.all(turns).map((turn) => turn.Day);

test('timed work runs once for each turn when the clock is moved and after a restart; one that fails leaves nothing', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'jobs-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const data = join(folder, 'data.sqlite');
  const first = await startForTest({ data });
  schedule(first, true);
  schedule(first, false);
  first.moveClock('2026-06-11T08:00');
  expect(days(first)).toEqual([]);
  await fetch(`${first.url}/service/clock`, { method: 'POST', body: JSON.stringify({ now: '2026-06-18' }) });
  expect(days(first)).toEqual(['2026-06-11', '2026-06-18']);
  await first.stop();

  const second = await startForTest({ data, today: '2026-06-26' });
  expect(days(second)).toEqual(['2026-06-11', '2026-06-18', '2026-06-25']);
  expect(logged).toHaveBeenCalledOnce();
  await second.stop();
});

test('nobody moves a clock that was not set', async () => {
  const service = await startForTest({ today: undefined });
  expect((await fetch(`${service.url}/service/clock`, { method: 'POST', body: '{"now":"2030-01-01"}' })).status).toBe(404);
  await service.stop();
});
