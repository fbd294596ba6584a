import { RegistrationLogPerson, RegistrationLogStatus } from '@app/reports/logs/log-records';
import type { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { personFields } from '../framework/person-fields';
import { kind, Store, Stored } from '../framework/store';

export { RegistrationLogStatus };

/** What happened to a registration, with the event and the people as they were then. */
export interface RegistrationChange {
  RegistrationId: number;
  EventName: string;
  /** The local day or moment at which the occurrence starts. */
  EventDate: string;
  Status: RegistrationLogStatus;
  Amount: number;
  People: RegistrationLogPerson[];
}

export interface RegistrationLogEntry extends RegistrationChange, Stored {
  ChurchServiceId: number;
  /** Local time, "YYYY-MM-DDTHH:mm:ss". */
  Date: string;
  /** The acting person, or 0 for a visitor. */
  ChangedById: number;
}

const OUT_OF_REACH = { MemberId: null, MemberMobile: null, MemberEmail: null };

export const registrationLog = kind<RegistrationLogEntry>('registrationLog');
personFields(
  registrationLog,
  { ChangedById: 'keep' },
  {
    nested: (entry, from, to) =>
      entry.People.some(({ MemberId }) => MemberId === from)
        ? { ...entry, People: entry.People.map((one) => (one.MemberId === from ? { ...one, MemberId: to } : one)) }
        : undefined,
    // The name stays, as it does among the recipients of a message.
    erased: (entry, id) =>
      entry.People.some(({ MemberId }) => MemberId === id)
        ? { ...entry, People: entry.People.map((one) => (one.MemberId === id ? { ...one, ...OUT_OF_REACH } : one)) }
        : undefined,
  },
);

export function logRegistration(call: Call, change: RegistrationChange): void {
  addRegistrationLog(call.store, {
    ...change,
    ChurchServiceId: call.churchService.Id,
    Date: momentText(call.now),
    ChangedById: call.identity.user?.MemberId ?? 0,
  });
}

/** For an entry that no request made, as in the demo church. */
export function addRegistrationLog(store: Store, entry: Omit<RegistrationLogEntry, 'Id'>): void {
  store.add(registrationLog, entry);
}
