import { Call, Surroundings } from './call';
import { Asker, Caller, callerOf, laterCall } from './later-call';
import { kind, Store, Stored } from './store';

/** Work that waits for its time. It is a record like any other, so it outlives a restart. */
interface WaitingJob extends Stored, Caller {
  Name: string;
  /** Milliseconds on the service's clock. */
  DueOn: number;
  Data: unknown;
  /** A job that failed stays to be looked at and isn't tried again: it may send or charge something. */
  HasFailed: boolean;
}

/** The call is that of whoever scheduled the job, without a body; their rights may be gone by now. */
type Work<Data> = (call: Call, data: Data, dueOn: Date) => void;

export interface Job<Data> {
  schedule(by: Asker, dueOn: Date, data: Data): void;
  cancel(store: Store, test: (data: Data) => boolean): void;
}

const waitingJobs = kind<WaitingJob>('job');
const workByName = new Map<string, Work<never>>();

/** Names a kind of timed work. Work that repeats schedules its next turn, counted from `dueOn`. */
export function job<Data>(name: string, work: Work<Data>): Job<Data> {
  workByName.set(name, work);
  return {
    schedule(by, dueOn, data) {
      by.store.add(waitingJobs, {
        Name: name,
        DueOn: dueOn.getTime(),
        Data: data,
        ...callerOf(by),
        HasFailed: false,
      });
    },
    cancel: (store, test) => store.removeWhere(waitingJobs, (one) => one.Name === name && test(one.Data as Data)),
  };
}

/** Runs what is due, the oldest first, each job in a transaction of its own. */
export function runDueJobs(surroundings: Surroundings, ownOrigin: string): void {
  const { store } = surroundings;
  const now = store.clock.now.getTime();
  for (let due = firstDue(store, now); due; due = firstDue(store, now)) {
    const waiting = due;
    try {
      store.transaction(() => run(surroundings, waiting, ownOrigin));
    } catch (error) {
      console.error(`The job ${waiting.Name} failed:`, error);
      store.save(waitingJobs, { ...waiting, HasFailed: true });
    }
  }
}

function firstDue(store: Store, now: number): Readonly<WaitingJob> | undefined {
  const due = store.all(waitingJobs).filter((one) => one.DueOn <= now && !one.HasFailed);
  return due.sort((a, b) => a.DueOn - b.DueOn)[0];
}

function run(surroundings: Surroundings, waiting: Readonly<WaitingJob>, ownOrigin: string): void {
  const { store } = surroundings;
  const work = workByName.get(waiting.Name);
  if (!work) throw new Error('No work has this name.');
  store.remove(waitingJobs, waiting.Id);
  const call = laterCall(surroundings, { ...waiting, Origin: waiting.Origin || ownOrigin });
  // The work of a deleted ministry goes with it.
  if (call) work(call, waiting.Data as never, new Date(waiting.DueOn));
}
