import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { Right } from '../framework/method';
import * as is from '../framework/schema';
import { filterFields } from './filter-fields';
import { Person } from './records';

/** What every list of people sends, be it to show a page or to do something with the people chosen. */
export const peopleRequest = is.partial({
  ...filterFields,
  OperationType: is.oneOf(BulkOperationType, BulkOperationType.List),
  /** The operation's arguments as JSON. */
  ExtraInfo: is.orNull(is.html),
  /** Instead of the people themselves, a message may reach their parents or children. */
  CommunicateWith: is.oneOf(FamilySearchType, FamilySearchType.All),
  /** A message to this group reaches its leaders, too. */
  GroupIdToIncludeLeaders: is.id,
});

export type PeopleRequest = Required<is.Output<typeof peopleRequest>>;

export type Chosen = readonly Readonly<Person>[];

export interface Operation {
  right: Right;
  run: (call: Call, chosen: Chosen, request: Partial<PeopleRequest>) => unknown;
  isDownload?: true;
  /** A group leader with the right to bring people in may tick somebody whom they don't see yet. */
  isForWholeService?: true;
}

/** The operation's arguments, as the schema gives them. */
export function argumentsOf<Value>({ ExtraInfo }: Partial<PeopleRequest>, schema: is.Schema<Value>): Value {
  return is.checked(is.record({ data: schema }), ExtraInfo).data;
}
