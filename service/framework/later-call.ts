import { users } from '../account/records';
import { accountOf, isInService } from '../admin/hierarchy';
import { Call, Surroundings } from './call';

/** Who asked for something that is done later, such as a job or a payment that waits for its provider. */
export interface Caller {
  ChurchServiceId: number;
  UserId: number | null;
  Language: string;
  Origin: string;
}

/** A method's call or, for demo records, `{ store, churchService }`. */
export type Asker = Pick<Call, 'store' | 'churchService'> & Partial<Pick<Call, 'identity' | 'language' | 'origin'>>;

export function callerOf({ churchService, identity, language = '', origin = '' }: Asker): Caller {
  return { ChurchServiceId: churchService.Id, UserId: identity?.user?.Id ?? null, Language: language, Origin: origin };
}

/** The same caller in the account itself, for what must outlive the ministry or church in which it was asked for. */
export function inAccount({ store, churchService, identity, language, origin }: Asker): Asker {
  return { store, churchService: accountOf(store, churchService), identity, language, origin };
}

/** A call of theirs without a body; nothing when the church service is deleted or its account cancelled. */
export function laterCall(surroundings: Surroundings, { ChurchServiceId, UserId, Language, Origin }: Caller): Call | undefined {
  const { store } = surroundings;
  if (!isInService(store, ChurchServiceId)) return undefined;
  return new Call(
    surroundings,
    { user: store.get(users, UserId), isExpired: false },
    {
      church: String(ChurchServiceId),
      rest: '',
      origin: Origin,
      address: '',
      query: new URLSearchParams(),
      headers: new Headers({ 'x-pn-lang': Language }),
      body: undefined,
      files: [],
      awaited: new Map(),
    },
  );
}

/** The same caller in the church service that a public link names. It gives them no right that they lack there. */
export function callIn({ surroundings, identity, language, origin }: Call, churchServiceId: string): Call | undefined {
  const by = { UserId: identity.user?.Id ?? null, Language: language, Origin: origin };
  return laterCall(surroundings, { ...by, ChurchServiceId: Number(churchServiceId) });
}
