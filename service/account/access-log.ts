import { UserAccessLogStatus, UserAccessLogType } from '@app/reports/logs/log-records';
import type { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { personFields } from '../framework/person-fields';
import { kind, Store, Stored } from '../framework/store';
import { User } from './records';

export { UserAccessLogType };

export interface AccessLogEntry extends Stored {
  /** Where the user worked at that time. */
  ChurchServiceId: number;
  MemberId: number;
  /** Local time, "YYYY-MM-DDTHH:mm:ss". */
  Date: string;
  LogType: UserAccessLogType;
  Status: UserAccessLogStatus;
  /** The network address that the request came from. */
  Location: string;
}

export const accessLog = kind<AccessLogEntry>('accessLog');
personFields(accessLog, { MemberId: 'remove' });

export function logAccess(call: Call, user: Readonly<User>, type: UserAccessLogType): void {
  call.store.add(accessLog, entryOf(call, user, type, UserAccessLogStatus.Success));
}

/** Whether they have opened their account themselves, and nobody in the office. */
export function isSelfRegistered(store: Store, memberId: number): boolean {
  return store.naming(accessLog, 'MemberId', memberId).some(({ LogType }) => LogType === UserAccessLogType.Register);
}

/** A name that is no user's isn't logged: it belongs to no church, and it may be a password typed into the wrong box. */
export function logRefusal(call: Call, user: Readonly<User> | undefined, type: UserAccessLogType): void {
  if (!user) return;
  const entry = entryOf(call, user, type, UserAccessLogStatus.Failed);
  if (type === UserAccessLogType.LockedOut && isLoggedThisMinute(call, entry)) return;
  // A refusal takes back all that its method stored, so the entry waits until that is over.
  queueMicrotask(() => call.store.add(accessLog, entry));
}

/** Tries during a lock-out cost their sender no time, and would fill the log. */
function isLoggedThisMinute({ store }: Call, { MemberId, LogType, Date }: Omit<AccessLogEntry, 'Id'>): boolean {
  const minute = Date.slice(0, 16);
  return !!store.find(accessLog, (one) => one.MemberId === MemberId && one.LogType === LogType && one.Date.startsWith(minute));
}

function entryOf(call: Call, user: Readonly<User>, LogType: UserAccessLogType, Status: UserAccessLogStatus) {
  const { ChurchServiceId, MemberId } = user;
  return {
    ChurchServiceId,
    MemberId,
    Date: momentText(call.now),
    LogType,
    Status,
    Location: call.address.replace(/^::ffff:/, ''),
  };
}
