import dayjs from 'dayjs';
import { EventTimes } from './event-times';
import { SessionTimes } from './sections/session-times';

/** "9 10:00" is that time on 9 March 2026. */
const at = (text: string) => new Date(`2026-03-${text.padStart(8, '0').replace(' ', 'T')}`);
const written = (date: Date | null | undefined, format = 'D HH:mm') => dayjs(date).format(format);

it.each([
  ['9 10:00', '9 09:00', '9 10:30'],
  ['9 14:00', '9 14:00', '9 14:30'],
  ['10 10:00', '9 11:00', '10 11:00'],
  ['9 23:45', '9 10:00', '10 10:00'],
  ['9 10:00', '12 09:00', '12 09:00'],
])('an event from %s to %s ends at %s', (start, end, expected) => {
  const times = new EventTimes(at(start), at(end));
  times.manageDatesTimes();
  expect(written(times.end.dateTime)).toBe(expected);
});

it.each([
  ['9 10:00', '9 12:00', '9 14:00', '9 16:00'],
  ['9 10:00', '9 12:00', '9 11:00', '9 12:00'],
  ['9 20:00', '9 22:00', '9 23:00', '9 23:30'],
  ['9 00:00', '9 10:00', '9 11:00', '9 11:30'],
])('an event from %s to %s that is moved to %s ends at %s', (start, end, moved, expected) => {
  const times = new EventTimes(at(start), at(end));
  times.pickStartTime(at(moved));
  expect(written(times.savedEnd.dateTime)).toBe(expected);
});

it('takes the end of a one-day event along to an earlier day', () => {
  const times = new EventTimes(at('9 00:00'), at('9 00:30'));
  times.start.dateTime = at('2 10:00');
  times.manageDatesTimes();
  expect(written(times.savedEnd.dateTime)).toBe('2 10:30');
});

it('an event of several days takes its end along, and finds it again after a moment without "multi-day"', () => {
  const times = new EventTimes(at('9 18:00'), at('12 12:00'));
  expect([times.moveStart(at('8 00:00')), written(times.savedEnd.dateTime)]).toEqual([-1, '11 12:00']);
  times.start.date = null;
  expect([times.moveStart(at('20 00:00')), written(times.savedEnd.dateTime)]).toEqual([12, '23 12:00']);
  for (const isMultiDay of [false, true]) {
    times.isMultiDayEvent = isMultiDay;
    times.multiDaySwitched();
  }
  expect(written(times.savedEnd.dateTime)).toBe('23 12:00');
});

it('keeps an end that was picked before the start, until the start has passed it', () => {
  const times = new EventTimes(at('1 18:00'), at('2 12:00'));
  times.pickEnd(at('12 00:00'));
  const endAfterStartOn = (day: string) => [times.moveStart(at(`${day} 00:00`)), written(times.savedEnd.dateTime)];
  expect(['10', '9', '16', '17'].map(endAfterStartOn)).toEqual([
    [9, '12 12:00'],
    [-1, '12 12:00'],
    [7, '19 12:00'],
    [1, '20 12:00'],
  ]);
});

it.each([
  ['9 18:00', '9 20:00', '18:00 23:45 18:15 23:45'],
  ['9 18:00', '10 09:00', '18:00 23:45 00:00 23:45'],
  ['11 09:00', '11 10:00', '00:00 11:45 09:15 12:00'],
])('in an event of three days, a session from %s to %s is offered the times %s', (start, end, expected) => {
  const { min, max } = new SessionTimes(at('9 18:00'), at('11 12:00'), at(start), at(end));
  expect([min.startTime, max.startTime, min.endTime, max.endTime].map((time) => written(time, 'HH:mm')).join(' ')).toBe(expected);
});

it('brings a session inside its event, and clears an end that the start has passed', () => {
  const times = new SessionTimes(at('9 10:00'), at('9 12:00'), at('9 09:00'), at('9 10:30'));
  expect(written(times.start.dateTime)).toBe('9 10:00');
  times.start.time = at('9 11:00');
  times.manageDatesTimes();
  expect(times.isEndMissing).toBe(true);
});
