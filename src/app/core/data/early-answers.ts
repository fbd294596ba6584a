/**
 * The start page asks for what the first screen needs while the program is still on its way (`start/first-requests`).
 * Each answer waits here for the program's own request: the same address with the same headers, so that no other person's,
 * church's or language's answer is ever taken, and taken once.
 */
type EarlyAnswers = Map<string, Promise<unknown>>;

/** Who hasn't been asked for by then was not needed, and is soon out of date. */
const LEFT_AFTER_MS = 10_000;

/** Null once the program asks for everything itself. */
const page = globalThis as { earlyAnswers?: EarlyAnswers | null };

function keyOf(address: string, headers: Record<string, string>): string {
  const sent = Object.entries(headers).map(([name, value]) => `${name.toLowerCase()}: ${value}`);
  return [new URL(address, location.origin).href, ...sent.sort()].join('\n');
}

/** An answer that fails is none: the program then asks by itself, and deals with the failure. */
export function askEarly<Answer>(address: string, headers: Record<string, string>): Promise<Answer | undefined> {
  const answer = fetch(address, { headers }).then(
    (response) => (response.status === 200 ? response.json().catch(() => undefined) : undefined),
    () => undefined,
  );
  if (page.earlyAnswers !== null) (page.earlyAnswers ??= new Map()).set(keyOf(address, headers), answer);
  return answer;
}

export function takeEarlyAnswer(address: string, headers: Record<string, string>): Promise<unknown> | undefined {
  if (!page.earlyAnswers?.size) return undefined;
  const key = keyOf(address, headers);
  const answer = page.earlyAnswers.get(key);
  page.earlyAnswers.delete(key);
  return answer;
}

/** Nothing that was asked for before a change may be shown after it. */
export function dropEarlyAnswers(): void {
  page.earlyAnswers?.clear();
}

/** On a very slow line the start page may still be asking by then: nobody would take that answer, or much too late. */
export function endEarlyAnswers(): void {
  setTimeout(() => (page.earlyAnswers = null), LEFT_AFTER_MS);
}
