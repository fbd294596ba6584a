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
