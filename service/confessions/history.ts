import { Call } from '../framework/call';
import { Confession, confessions } from './records';
import { mayRead } from './rights';

type History = Readonly<Confession>[];

/** Of two confessions on one day, the one recorded last counts as the later. */
export function latestFirst(list: readonly Readonly<Confession>[]): History {
  return list.toSorted((a, b) =>
    a.ConfessionDate === b.ConfessionDate ? b.Id - a.Id : a.ConfessionDate < b.ConfessionDate ? 1 : -1,
  );
}

/** The confessions of the people whom the caller sees. */
export function visibleConfessions(call: Call): History {
  return call.records(confessions).filter(({ MemberId }) => call.findPerson(MemberId));
}

/** One person's confessions, the latest first. */
export function historyOf(call: Call, personId: number): History {
  return latestFirst(call.records(confessions).filter(({ MemberId }) => MemberId === personId));
}

/** Everybody's confessions by person, the latest first. Its next confession date is the one in force. */
export function allHistories(call: Call): Map<number, History> {
  const histories = new Map<number, History>();
  for (const confession of latestFirst(call.records(confessions))) {
    const history = histories.get(confession.MemberId);
    if (history) history.push(confession);
    else histories.set(confession.MemberId, [confession]);
  }
  return histories;
}

/** For lists that others may open too: without the right to confessions, nobody seems to have any. */
export function latestConfessions(call: Call): (person: { Id: number }) => Readonly<Confession> | undefined {
  const histories = mayRead(call) ? allHistories(call) : undefined;
  return ({ Id }) => histories?.get(Id)?.[0];
}

/** An end that is not given is open. */
export function isWithin({ ConfessionDate }: Readonly<Confession>, from: string | null, to: string | null): boolean {
  return (!from || ConfessionDate >= from) && (!to || ConfessionDate <= to);
}
