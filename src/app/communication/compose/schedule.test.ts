import { Schedule } from './schedule';

afterEach(() => vi.useRealTimers());

it('offers midnight of tomorrow late in the evening, and refuses that hour once it has passed', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 23, 20) });
  const schedule = Object.assign(new Schedule(), { isOn: true });
  expect([schedule.text, schedule.isValid]).toEqual(['2027-01-01T00:00', true]);
  vi.setSystemTime(new Date(2027, 0, 1, 0, 1));
  expect(schedule.isValid).toBe(false);
});
