import type { KeyValue } from '@app/core/data/key-value';
import {
  AdvancedSearchUserStatus,
  FamilySearchType,
  Gender,
  InvitationType,
  MainChurchOption,
  MemberDirectoryStatus,
  MemberEmailType,
  MemberPhotoSearchType,
  MemberTextStatus,
  MobileNumberValidation,
  SocialStatus,
  UsersSearchType,
} from '@app/core/enums/enums';
import type { PermissionHolders } from '@app/core/permissions/permission-table';
import type { AdvancedSearchVm, SearchArea } from './advanced-search-vm';
import type { CustomFieldSearchEntry } from './custom-field-criteria';
import type { MemberFilterDto } from './member-filter-dto';
import { closedSections } from './search-sections';

/** Whether a date or a number of years is asked for. */
export enum DateSearchType {
  date = 1,
  years = 2,
}

/** Boxes of the panel; all of them ticked means everybody. */
export const GENDERS: readonly Gender[] = [Gender.Male, Gender.Female, Gender.Unknown];

/** The choices that are always made: "All", until somebody chooses otherwise. */
export function allChoices(): MemberFilterDto {
  return {
    FamilySearchType: FamilySearchType.All,
    MainChurchOption: MainChurchOption.All,
    MemberPhotoSearchType: MemberPhotoSearchType.All,
    SocialStatus: SocialStatus.All,
    MobileNumberValidation: MobileNumberValidation.All,
    MemberTextStatus: MemberTextStatus.All,
    MemberEmailType: MemberEmailType.All,
    MemberDirectoryStatus: MemberDirectoryStatus.All,
    UsersSearchType: UsersSearchType.All,
    AdvancedSearchUserStatus: AdvancedSearchUserStatus.All,
    InvitationType: InvitationType.All,
    CityId: 0,
    AreaId: 0,
    Gender: [...GENDERS],
  };
}

/** What the search shows and what has been asked in it so far. */
export class MemberSearchModel {
  /** Keeps what was entered in closed panels, too. Its `Gender` lists the boxes that are ticked. */
  filterDto = allChoices();
  readonly searhSections = closedSections();
  /** What the given filter asks of fields that are gone, or that the user may not read. While it counts, nobody is found. */
  lostCriteria: MemberFilterDto = {};
  ageRadioBtn = DateSearchType.date;
  martialStatusRadioBtn = DateSearchType.date;

  advancedSearchVm: AdvancedSearchVm = {};
  churchServiceGroups?: KeyValue<number, string>[] | null;
  /** The states or provinces, and the cities, that can be chosen now. */
  displayedCities: KeyValue<number, string>[] = [];
  displayedAreasList: SearchArea[] = [];

  hideGroupsSection = false;
  isFamilySearchCriteriaVisible = false;

  constructor(
    readonly rights: PermissionHolders,
    readonly isMainChurchCriteriaVisible: boolean,
    readonly isEnableMultiCountries: boolean,
    public memberCustomFields: CustomFieldSearchEntry[],
  ) {}

  get showMarriageDate(): boolean {
    const { SocialStatus: status } = this.filterDto;
    return status === SocialStatus.Married || status === SocialStatus.Widowed;
  }

  get isSearchByUserType(): boolean {
    return this.filterDto.UsersSearchType === UsersSearchType.User;
  }
}
