import { User } from '../account/records';
import { Bare, Download, InvalidForm, NotAllowed, NotSignedIn, Refusal, Unfinished } from '../framework/answer';
import { Call, Surroundings } from '../framework/call';
import { anyone, Method } from '../framework/method';
import { Schema } from '../framework/schema';
import { Kind, Store, Stored } from '../framework/store';

export type AnyRecord = Stored & Record<string, unknown>;

/** One request to a method; `id` stands behind the method's name and in every query value that the method asks for. */
export interface Probe {
  body: unknown;
  id: string;
}

export interface Outcome {
  /** What would have been a 500. */
  crash?: unknown;
  answer: string;
  /** Every record that the method changed or removed, as it was, and every one that it added. */
  writes: { kind: string; record: AnyRecord; isNew: boolean }[];
}

/** What a method showed of itself while it ran; the next probes are made from it. */
export interface Seen {
  /** By a sample of each, since a schema that is written inside a method is a new one at every run. */
  schemas: Map<string, Schema>;
  kinds: Set<string>;
}

export interface Caller {
  user: Readonly<User> | undefined;
  /** 0 for a request that names none. */
  churchId: number;
  origin?: string;
}

const UNDO = new Error('Every probe is undone.');

/** Runs a method as the dispatcher does, but without a network, watches what it does, and undoes it. Nothing when the right is missing. */
export async function probe(
  surroundings: Surroundings,
  method: Method,
  caller: Caller,
  { body, id }: Probe,
  seen: Seen,
): Promise<Outcome | undefined> {
  const { store } = surroundings;
  const call = new Call(
    surroundings,
    { user: caller.user, isExpired: false },
    {
      church: String(caller.churchId || ''),
      rest: id,
      origin: caller.origin ?? 'http://localhost',
      address: '',
      query: new URLSearchParams(),
      headers: new Headers(),
      body,
      files: [],
      awaited: new Map(),
    },
  );
  if (method.right !== anyone && !(caller.user && method.right(call))) return undefined;

  const read = call.read.bind(call);
  call.read = (schema) => {
    const isKnown = [...seen.schemas.values()].includes(schema);
    if (!isKnown) seen.schemas.set(JSON.stringify(sample(schema, { idFor: () => 1, turn: 0, turns: 1, text: '' })), schema);
    return read(schema);
  };
  call.text = () => id;
  const outcome: Outcome = { answer: '', writes: [] };
  const stopWatching = watch(store, outcome, seen);
  const run = () =>
    store.transaction(() => {
      outcome.answer = textOf(method.run(call));
      throw UNDO;
    });
  try {
    await finish(run, outcome);
  } catch (error) {
    if (error !== UNDO) outcome.writes = [];
    if (error !== UNDO && ![Refusal, InvalidForm, NotAllowed, NotSignedIn].some((one) => error instanceof one))
      outcome.crash = error;
  }
  stopWatching();
  return outcome;
}

async function finish(run: () => void, outcome: Outcome): Promise<void> {
  try {
    run();
  } catch (error) {
    if (!(error instanceof Unfinished)) throw error;
    outcome.writes = [];
    await error.work;
    await finish(run, outcome);
  }
}

function textOf(answer: unknown): string {
  if (answer instanceof Download) return typeof answer.bytes === 'function' ? '' : Buffer.from(answer.bytes).toString();
  return JSON.stringify(answer instanceof Bare ? answer.body : answer) ?? '';
}

function watch(store: Store, outcome: Outcome, seen: Seen): () => void {
  const plain = Store.prototype;
  const reading =
    (read: (...args: never[]) => unknown) =>
    (of: Kind<AnyRecord>, ...rest: unknown[]) => (seen.kinds.add(of.name), Reflect.apply(read, store, [of, ...rest]));
  const changing = (of: Kind<AnyRecord>, id: number) => {
    const record = store.get(of, id);
    if (record) outcome.writes.push({ kind: of.name, record, isNew: false });
  };
  const watchers = {
    all: reading(plain.all),
    find: reading(plain.find),
    get: reading(plain.get),
    save: (of: Kind<AnyRecord>, record: AnyRecord) => (changing(of, record.Id), plain.save.call(store, of, record)),
    remove: (of: Kind<AnyRecord>, id: number) => (changing(of, id), plain.remove.call(store, of, id)),
    add(of: Kind<AnyRecord>, parts: AnyRecord) {
      const record = plain.add.call(store, of, parts) as AnyRecord;
      outcome.writes.push({ kind: of.name, record, isNew: true });
      return record;
    },
  };
  Object.assign(store, watchers);
  return () => Object.keys(watchers).forEach((name) => Reflect.deleteProperty(store, name));
}

/** As much of a valibot schema as it takes to make a value for it. */
interface Shape {
  type: string;
  pipe?: (Shape & { kind: string; requirement?: unknown })[];
  entries?: Record<string, Shape>;
  item?: Shape;
  wrapped?: Shape;
  options?: unknown[];
}

export interface Filling {
  idFor(field: string): number;
  /** Chooses the member of each enumeration, and whether flags are on. */
  turn: number;
  text: string;
  /** Is raised to the size of the largest enumeration met. */
  turns: number;
}

/** A value that the schema accepts, so that the method gets as far as its look-ups. */
export function sample(schema: Schema | Shape, filling: Filling, field = ''): unknown {
  const steps = stepsOf(schema as Shape);
  const shape = steps.findLast((step) => 'kind' in step && step.kind === 'schema') ?? (schema as Shape);
  const limit = (type: string) => steps.findLast((step) => step.type === type) as { requirement: number } | undefined;
  const inner = (part: unknown, name = field) => sample(part as Shape, filling, name);
  if (shape.entries) return Object.fromEntries(Object.entries(shape.entries).map(([name, part]) => [name, inner(part, name)]));
  if (shape.item) return /^(Excluded?|SelectedOrExcluded)/.test(field) && isOn(filling) ? [] : [inner(shape.item)];
  if (shape.wrapped) return inner(shape.wrapped);
  if (shape.type === 'union') return inner(shape.options![0]);
  if (shape.type === 'picklist') {
    filling.turns = Math.max(filling.turns, shape.options!.length);
    return shape.options![Math.floor(filling.turn / 2) % shape.options!.length];
  }
  if (shape.type === 'boolean') return isOn(filling) && !/^Is(AdvancedSearch|Deleted)$/.test(field);
  if (shape.type === 'number') return (limit('min_value')?.requirement ?? 0) < -1e13 ? filling.idFor(field) : 1;
  if (shape.type !== 'string') return null;
  if (limit('check')) return '2026-06-09';
  if (/Id$|Scrambled/.test(field)) return String(filling.idFor(field));
  if (/Email/.test(field)) return 'somebody@example.org';
  return /^(Search|Photo|SSN|ExtraInfo)/.test(field) ? '' : filling.text;
}

function isOn({ turn }: Filling): boolean {
  return turn % 2 === 1;
}

function stepsOf(shape: Shape): Shape[] {
  return shape.pipe ? shape.pipe.flatMap(stepsOf) : [shape];
}
