import type { AttendeeRow } from '@app/events';
import { AttendeeList } from './attendee-list';
import { DoorPresence } from './door-presence';

const rowOf = (IsAttended = false) => ({ MemberId: 1, CleanedFullName: '', Mobile: null, IsAttended }) as AttendeeRow;

/**
 * When the steps begin, the person is absent, and so the loaded list says. What is `heard` comes from any device, and what is
 * `answered` from the check-in form.
 */
function afterSteps(steps: string) {
  const model = { list: new AttendeeList([rowOf()]) };
  const presence = new DoorPresence(model);
  const change = (isOn = true) => ({ row: model.list.rows[0], type: 'in' as const, isOn });
  const happen: Record<string, () => unknown> = {
    wished: () => presence.wish(change()),
    granted: () => presence.grant(change()),
    refused: () => presence.drop(change()),
    heard: () => presence.learn(change(), true),
    answered: () => presence.learn(change()),
    asked: () => presence.learntMeanwhile.clear(),
    loaded: () => {
      const rows = [rowOf()];
      presence.correct(rows);
      model.list = new AttendeeList(rows);
    },
    later: () => vi.setSystemTime(Date.now() + 1000),
  };
  for (const step of steps.split(' ')) happen[step]();
  const { IsAttended } = change().row;
  return [IsAttended ? 'there' : 'absent', presence.isOpen(change(!IsAttended)) ? 'a tap counts' : 'a tap is dropped'];
}

describe('whom the door shows as there', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['wished', 'there', 'a tap is dropped'],
    ['wished granted', 'there', 'a tap counts'],
    ['wished refused', 'absent', 'a tap counts'],
    // Another device's change: whoever taps at once meant what the row showed before it.
    ['heard', 'there', 'a tap is dropped'],
    ['heard later', 'there', 'a tap counts'],
    // This device's own changes are no news.
    ['wished granted heard', 'there', 'a tap counts'],
    ['answered heard', 'there', 'a tap counts'],
    // What was heard behind the own wish shows only when that has ended.
    ['wished heard later refused', 'there', 'a tap is dropped'],
    ['wished heard granted', 'there', 'a tap counts'],
    // The list was read before the change was made.
    ['asked heard later loaded', 'there', 'a tap counts'],
    ['asked wished granted loaded', 'there', 'a tap counts'],
    ['asked wished loaded granted', 'there', 'a tap counts'],
    ['asked wished loaded refused', 'absent', 'a tap counts'],
    // The list is newer, and shows what another device has done meanwhile.
    ['wished granted asked loaded', 'absent', 'a tap is dropped'],
    ['wished granted asked loaded later', 'absent', 'a tap counts'],
  ])('%s: %s, and %s', (steps, ...shown) => {
    expect(afterSteps(steps)).toEqual(shown);
  });

  it('checks nobody out whom another device has taken back', () => {
    const rows = [rowOf(true), { ...rowOf(), MemberId: 2 }];
    const presence = new DoorPresence({ list: new AttendeeList(rows) });
    expect(rows.map((row) => presence.isOpen({ row, type: 'out', isOn: true }))).toEqual([true, false]);
  });
});
