import { isDeepStrictEqual } from 'node:util';
import { Constants } from '@app/core/constants/constants';
import type { ChildEvent } from '@app/core/push/realtime-client';
import type { AttendanceTrackingEntry } from '@app/events/records/attendance';
import { staffTakesAttendance } from '../attendance/roster';
import { findSchedule } from '../events/scope';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Listen, publish } from '../framework/live';
import { Controller, listen, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';

/** The tree of JSON that the devices of one account share. */
interface RealtimeTree extends Stored {
  AccountId: number;
  Root: unknown;
}

const trees = kind<RealtimeTree>('realtimeTree');

const { Constructs, Permissions } = Constants.Security;
const CHECK_IN = 'CheckIn';
const DEEPEST = 32;
const TOO_DEEP: Text = { en: 'This value is nested too deeply.', ar: 'هذه القيمة متداخلة أكثر من المسموح.' };

/** The check-in at the door is what the tree carries. */
const mayShare = may(Constructs.ScheduleDates, Permissions.CheckIn, Permissions.ViewAttendance);

const sentPath = is.record({ Path: is.text() });
const sentNode = is.record({ Path: is.text(), Value: is.json(10_000) });

export const realtimeController: Controller = {
  Read: post(mayShare, (call) => nodeAt(call, keysOf(call, call.read(sentPath).Path))),

  /** Null removes the node. Who may only look at the list must not change what the greeters see. */
  Write: post(may(Constructs.ScheduleDates, Permissions.CheckIn), (call) => {
    const { Path, Value } = call.read(sentNode);
    write(call, keysOf(call, Path), Value);
  }),

  Children: listen(mayShare, (call) => {
    const keys = keysOf(call, call.read(sentPath).Path);
    const present = [...childrenOf(nodeAt(call, keys))].map(([key, value]): ChildEvent => ({ kind: 'added', key, value }));
    return new Listen(channelOf(call, keys), present);
  }),
};

/** Tells the devices at the door of a check-in whose sender may not write here, as a member may not. */
export function writeCheckInEntry(call: Call, data: AttendanceTrackingEntry): void {
  write(call, [CHECK_IN, String(data.scheduleId), 'member'], { data });
}

/** An occurrence's node is named "<the church's address>_<its id>", and is only for those who take its attendance. */
function keysOf(call: Call, path: string): string[] {
  const [root = CHECK_IN, ...below] = path.split('/').filter(Boolean);
  if (root !== CHECK_IN) return [root, ...below];
  const { schedule } = findSchedule(call, Number(below[0]?.split('_').at(-1)), staffTakesAttendance);
  return [CHECK_IN, String(schedule.Id), ...below.slice(1)];
}

function write(call: Call, keys: string[], value: unknown): void {
  const [tree = call.store.add(trees, { AccountId: call.accountId, Root: null })] = call.records(trees);
  const Root = withoutEmptyNodes(withNode(tree.Root, keys, value));
  call.store.save(trees, { ...tree, Root });
  tellChanges(call, [], tree.Root, Root);
  // Guests have no id, so the entries of two of them may be alike: the second is told all the same.
  if (!isDeepStrictEqual(tree.Root, Root)) return;
  for (const [key, same] of childrenOf(nodeAt(call, keys)))
    publish(call.store, channelOf(call, keys), { kind: 'changed', key, value: same } satisfies ChildEvent);
}

const channelOf = (call: Call, keys: string[]) => ['realtime', call.accountId, ...keys].join('/');

/** As a map, so that no name, "__proto__" included, means anything but a child. */
function childrenOf(node: unknown): Map<string, unknown> {
  return new Map(typeof node === 'object' && node !== null ? Object.entries(node) : []);
}

function nodeAt(call: Call, keys: string[]): unknown {
  return keys.reduce((node, key) => childrenOf(node).get(key), call.records(trees)[0]?.Root) ?? null;
}

function withNode(node: unknown, [key, ...below]: string[], value: unknown): unknown {
  if (key === undefined) return value;
  const children = childrenOf(node);
  return Object.fromEntries(children.set(key, withNode(children.get(key), below, value)));
}

function withoutEmptyNodes(node: unknown, depth = 0): unknown {
  if (depth > DEEPEST) throw new Refusal(TOO_DEEP);
  if (typeof node !== 'object' || node === null) return node;
  const children = [...childrenOf(node)]
    .map(([key, child]) => [key, withoutEmptyNodes(child, depth + 1)])
    .filter(([, child]) => child !== null);
  return children.length ? Object.fromEntries(children) : null;
}

/** Every node whose children differ tells its listeners. */
function tellChanges(call: Call, keys: string[], before: unknown, after: unknown): void {
  const [old, now] = [childrenOf(before), childrenOf(after)];
  for (const key of new Set([...old.keys(), ...now.keys()])) {
    if (isDeepStrictEqual(old.get(key), now.get(key))) continue;
    const kind = !old.has(key) ? 'added' : now.has(key) ? 'changed' : 'removed';
    publish(call.store, channelOf(call, keys), { kind, key, value: now.get(key) ?? old.get(key) } satisfies ChildEvent);
    tellChanges(call, [...keys, key], old.get(key), now.get(key));
  }
}
