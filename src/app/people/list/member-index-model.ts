import type { KeyValue } from '@app/core/data/key-value';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { AdvancedSearchVm } from '../advanced-search/advanced-search-vm';
import type { MemberListFilter } from './member-index-criteria';
import type { MemberRow, MembersGridMenuAction } from './members-grid';

/** What the people page knows and shows. */
export interface MemberIndexModel {
  /** What the page's address asks for; the search begins with it. */
  filterDto: MemberListFilter;
  searchText: string;
  isAdvancedSearchControlOpened: boolean;
  isAdvancedSearchListsLoaded: boolean;
  advancedSearchVm: AdvancedSearchVm & { SavedFilters: KeyValue<number, string>[] };
  /** The saved search in force, or 0. */
  selectedFilterId: number;
  churchServiceGroups: KeyValue<number, string>[];
  /** How many people the list holds when nothing is filtered. */
  countOfMembers: number;
  CanSeeAddExistingPeopleOption: boolean;
  /** The server's last answer. A search among all people of a small church looks in it. */
  membersDataSource?: GridDataSource<MemberRow>;
  displayedMembersDataSource?: GridDataSource<MemberRow>;
  /** The next rows come from the list that is here. */
  isClientSideFilter: boolean;
  logFilterEnabled: boolean;
  /** The filter that gives the rows shown: an action on everybody goes by it. */
  bulkActionsFilter: MemberListFilter;
  /** Beside the page's title: the people of the church service or of the group; null while a group's aren't counted yet. */
  totalMembers: number | null;
  /** The page shows the people of this group, or with 0 all. */
  groupId: number;
  hasSelectedMembers: boolean;
  extraCustomMenuActions: MembersGridMenuAction[];
}
