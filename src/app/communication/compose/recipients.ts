import type { Observable, Subscription } from 'rxjs';
import { objectDeepCopy } from '@app/core/base/values';
import { FamilySearchType } from '@app/core/enums/enums';
import type { ScreenRequests } from '@app/shared/requests/screen-requests';

const MOST_BY_NAME = 50;

export interface Recipient<Id> {
  Id: Id;
  FullName: string;
}

/** What the dialogs read and change of a list's filter. That of the follow-ups has its scope one level down. */
interface ScopedFilter {
  CommunicateWith?: FamilySearchType;
  SelectAll?: boolean;
  GroupIdToIncludeLeaders?: number;
  BulkOperationDto?: { CommunicateWith?: FamilySearchType } | null;
}

/** The people of a dialog that has closed. */
export interface RecipientChoice<Id, Entry> {
  filter: object;
  list: Entry[];
  chosenIds: Id[];
}

/** Whom a message dialog writes to: the people that the service finds for a list's filter, and those of them still chosen. */
export class Recipients<Id, Entry extends Recipient<Id> = Recipient<Id>> {
  list: Entry[] = [];
  chosenIds: Id[] = [];
  isLoading = false;
  hasFailed = false;
  /** The dialog's own copy: the page's list must not change with the scope. */
  readonly filter: ScopedFilter;
  /** The group that is written to as a whole, whose leaders can be left out; the filter loses it while they are. */
  readonly groupId: number;
  private running?: Subscription;

  constructor(
    private readonly requests: ScreenRequests,
    filter: object | undefined,
    /** Gives nothing when the service refuses. */
    private readonly ask: (filter: object) => Observable<Entry[] | null | undefined>,
  ) {
    this.filter = objectDeepCopy(filter ?? {});
    this.groupId = (this.filter.SelectAll && this.filter.GroupIdToIncludeLeaders) || 0;
    // Single people are written to without their leaders.
    if (this.filter.GroupIdToIncludeLeaders) this.filter.GroupIdToIncludeLeaders = this.groupId;
  }

  get scope(): FamilySearchType {
    const { filter } = this;
    return ('BulkOperationDto' in filter ? filter.BulkOperationDto : filter)?.CommunicateWith ?? FamilySearchType.All;
  }

  /** Relatives are never named: the sender may not be allowed to see them. */
  get isCountOnly(): boolean {
    return this.scope !== FamilySearchType.All || this.list.length > MOST_BY_NAME;
  }

  get chosen(): Entry[] {
    const ids = new Set(this.chosenIds);
    return this.list.filter(({ Id }) => ids.has(Id));
  }

  /** The former people go at once, so that a failed request can't leave them chosen under the new scope. */
  load(): void {
    this.running?.unsubscribe();
    this.show([]);
    this.isLoading = true;
    this.running = this.requests.load(
      this.ask(this.filter),
      (list) => this.show(list),
      () => this.show(null),
    );
  }

  get choice(): RecipientChoice<Id, Entry> {
    const { filter, list, chosenIds } = this;
    return { filter, list, chosenIds };
  }

  /** The very people of another dialog, whatever the list would answer by now. */
  takeOver({ filter, list, chosenIds }: RecipientChoice<Id, Entry>): void {
    Object.assign(this.filter, filter);
    Object.assign(this, { list, chosenIds });
  }

  changeScope(CommunicateWith: FamilySearchType): void {
    const { filter } = this;
    if ('BulkOperationDto' in filter) filter.BulkOperationDto = { ...filter.BulkOperationDto, CommunicateWith };
    else filter.CommunicateWith = CommunicateWith;
    this.load();
  }

  /** 0 leaves the leaders out. */
  includeLeadersOf(groupId: number): void {
    if ('BulkOperationDto' in this.filter || !('OperationType' in this.filter)) return;
    this.filter.GroupIdToIncludeLeaders = groupId;
    this.load();
  }

  private show(list: Entry[] | null | undefined): void {
    this.isLoading = false;
    this.hasFailed = !list;
    this.list = list ?? [];
    this.chosenIds = this.list.map(({ Id }) => Id);
  }
}
