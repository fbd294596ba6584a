import { SignInAttempts } from './attempts';

test('guesses that are sent all at once never slip past the wait', async () => {
  const attempts = new SignInAttempts();
  const outcomes: string[] = [];
  for (let guess = 0; guess < 100; guess++) {
    attempts.waitFor('anna').then(
      () => outcomes.push('checked'),
      () => outcomes.push('refused'),
    );
  }
  await new Promise((resolve) => setTimeout(resolve));
  expect(outcomes.filter((outcome) => outcome === 'checked')).toHaveLength(3);
  expect(outcomes.filter((outcome) => outcome === 'refused').length).toBeGreaterThan(90);
  await expect(attempts.waitFor('mina')).resolves.toBeUndefined();
});

test('one password tried on many names from one address gets slow, and many people who sign in there do not', async () => {
  const attempts = new SignInAttempts();
  const start = performance.now();
  for (let person = 0; person < 200; person++) {
    await attempts.waitFor('church', true);
    attempts.oneSucceeded('church');
  }
  for (let name = 0; name < 50; name++) await attempts.waitFor('church', true);
  expect(performance.now() - start).toBeLessThan(200);
  await attempts.waitFor('church', true);
  expect(performance.now() - start).toBeGreaterThan(200);
});

test('the typing errors of a whole morning in one building do not add up to a wait', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  try {
    const attempts = new SignInAttempts();
    const start = performance.now();
    for (let failure = 0; failure < 100; failure++) {
      await attempts.waitFor('church', true);
      vi.advanceTimersByTime(20_000);
    }
    expect(performance.now() - start).toBeLessThan(200);
  } finally {
    vi.useRealTimers();
  }
});
