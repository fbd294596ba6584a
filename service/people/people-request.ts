import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { Right } from '../framework/method';
import { MemberFilter } from './filter';
import { Person } from './records';

/** What every list of people sends, be it to show a page or to do something with the people chosen. */
export interface PeopleRequest extends MemberFilter {
  OperationType: BulkOperationType;
  /** The operation's arguments as JSON. */
  ExtraInfo: string | null;
  /** Instead of the people themselves, a message may reach their parents or children. */
  CommunicateWith: FamilySearchType;
  /** A message to this group reaches its leaders, too. */
  GroupIdToIncludeLeaders: number;
}

export type Chosen = readonly Readonly<Person>[];

export interface Operation {
  right: Right;
  run: (call: Call, chosen: Chosen, request: Partial<PeopleRequest>) => unknown;
  isDownload?: true;
  /** Somebody whom a group leader doesn't see yet can be added to the leader's group. */
  isForWholeService?: true;
}

/** The operation's arguments; nothing in them can be relied on. */
export function argumentsOf<T>({ ExtraInfo }: Partial<PeopleRequest>): Partial<T> {
  return (JSON.parse(ExtraInfo || '{}') as { data?: Partial<T> }).data ?? {};
}
