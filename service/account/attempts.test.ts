import { SignInAttempts } from './attempts';

const pauses = vi.hoisted((): number[] => []);
vi.mock('node:timers/promises', () => ({ setTimeout: async (pause: number) => void pauses.push(pause) }));

beforeEach(() => {
  pauses.length = 0;
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => vi.useRealTimers());

test('guesses that are sent all at once never slip past the wait', async () => {
  const attempts = new SignInAttempts();
  const guesses = await Promise.allSettled(Array.from({ length: 100 }, () => attempts.waitFor('anna')));
  expect(pauses).toEqual([250, 750, 1750, 3750, 7750]);
  expect(guesses.filter(({ status }) => status === 'rejected')).toHaveLength(92);
  await expect(attempts.waitFor('mina')).resolves.toBeUndefined();
});

test('one password tried on many names from one address gets slow, and many people who sign in there do not', async () => {
  const attempts = new SignInAttempts();
  for (let person = 0; person < 200; person++) {
    await attempts.waitFor('church', true);
    attempts.oneSucceeded('church');
  }
  for (let name = 0; name < 50; name++) await attempts.waitFor('church', true);
  expect(pauses).toEqual([]);
  await attempts.waitFor('church', true);
  expect(pauses).toEqual([250]);
});

test('the typing errors of a whole morning in one building do not add up to a wait', async () => {
  const attempts = new SignInAttempts();
  for (let failure = 0; failure < 100; failure++) {
    await attempts.waitFor('church', true);
    vi.advanceTimersByTime(20_000);
  }
  expect(pauses).toEqual([]);
});
