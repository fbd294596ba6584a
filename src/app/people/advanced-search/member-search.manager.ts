import { inject } from '@angular/core';
import { isExistsAndInitialized, objectDeepCopy } from '@app/core/base/values';
import { GradeKey } from '@app/core/constants/fields';
import { AdvancedSearchUserStatus, Gender, GroupSearchType, InvitationType, UsersSearchType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { StringUtility } from '@app/core/utilities/string.utility';
import { AddressService } from '../address/address.service';
import type { AdvancedSearchVm } from './advanced-search-vm';
import { criteriaOfOthers, customFieldCriteria, withCriteriaOf } from './custom-field-criteria';
import type { CriterionName, MemberFilterDto } from './member-filter-dto';
import type { MemberSearchComponent } from './member-search.component';
import { allChoices, DateSearchType, GENDERS, MemberSearchModel } from './member-search-model';
import { PlaceChoices } from './place-choices';
import type { DateOrYears, DateRange } from './search-criterion';
import { SEARCH_PANELS } from './search-panels';
import type { SearchSection, SearchSectionField } from './search-sections';

/** A filter that is sent never leaves these open. */
const WHEN_EMPTY: MemberFilterDto = {
  CityId: 0,
  AreaId: 0,
  GroupSearchType: 0,
  MobileNumberValidation: 0,
  SocialStatus: 0,
  UsersSearchType: 0,
  AdvancedSearchUserStatus: 0,
};

const LOOKUPS = SEARCH_PANELS.flatMap(({ criteria }) => criteria).filter((criterion) => criterion.kind === 'lookup');

function asks(filter: MemberFilterDto, { name, defaultValue }: SearchSectionField): boolean {
  return isExistsAndInitialized(filter[name]) && JSON.stringify(filter[name]) !== JSON.stringify(defaultValue);
}

/** The logic of the advanced search: makes a filter of what is asked for, and shows what a given filter asks for. */
export class MemberSearchManager {
  readonly places: PlaceChoices;
  private readonly fieldRights = inject(MemberSecurityService);
  private readonly dateUtility = inject(DateUtility);
  private readonly stringUtility = new StringUtility();

  constructor(
    view: MemberSearchComponent,
    readonly model: MemberSearchModel,
  ) {
    this.places = new PlaceChoices(model, inject(AddressService));
  }

  private get filter(): MemberFilterDto {
    return this.model.filterDto;
  }

  /** What the open panels ask for. The result is the caller's own. */
  getMemberFilterDto(): MemberFilterDto {
    const filter = objectDeepCopy(this.filter);
    filter.Gender = this.getSelectedGender();
    for (const section of this.model.searhSections) {
      if (section.name === 'customFields' && section.isExpanded)
        Object.assign(filter, customFieldCriteria(this.model.memberCustomFields));
      for (const field of section.fields)
        if (!this.isAsked(section, field)) this.put(filter, field.name, objectDeepCopy(field.defaultValue));
    }
    this.addLostCriteria(filter);
    this.complete(filter);
    this.dateUtility.updateDatePropertiesMomentFormat(filter);
    this.stringUtility.cleanObjectStringProperties(filter);
    return filter;
  }

  /** Shows a filter and opens the panels in which it asks for something. The manager keeps the given record. */
  setMembersFilterDto(filter: MemberFilterDto): void {
    this.openPanelHasDataOnly(filter);
    this.model.lostCriteria = this.findLostCriteria(filter);
    this.model.filterDto = this.withAllChoices(filter);
    this.searchMinistryTypeChanged();
    this.searchGroupTypeChanged();
    this.onSelectedUserSearchTypeChanged();
    this.setAgeFilter();
    this.setMarriageFilter();
    this.model.memberCustomFields = withCriteriaOf(filter, this.model.memberCustomFields);
    this.setSelectedTextInFilter();
    if (!filter.CountryId && this.model.isEnableMultiCountries) this.setDefaultCountryId();
    this.places.offer();
  }

  resetSearch(): void {
    const { Groups, GroupSearchType: groupSearch } = this.filter;
    this.model.filterDto = { IsAdvancedSearch: true, ...allChoices() };
    if (this.model.hideGroupsSection) Object.assign(this.filter, { Groups, GroupSearchType: groupSearch });
    this.model.ageRadioBtn = this.model.martialStatusRadioBtn = DateSearchType.date;
    this.model.memberCustomFields = withCriteriaOf({}, this.model.memberCustomFields);
    this.setDefaultCountryId();
    this.places.offer();
  }

  /** A record that only has other saved searches or ministries leaves the chosen address alone. */
  setLists(lists: AdvancedSearchVm): void {
    const former = this.model.advancedSearchVm;
    this.model.advancedSearchVm = lists;
    if (lists.Countries === former.Countries && lists.Cities === former.Cities) return;
    this.setDefaultCountryId();
    this.places.offer();
  }

  setDefaultCountryId(): void {
    if (this.model.advancedSearchVm.Countries?.length) this.filter.CountryId = this.places.defaultCountryId;
  }

  searchMinistryTypeChanged(): void {
    if (this.filter.MinistrySearchType !== GroupSearchType.In) this.filter.OnlyExistInTheSelectedMinistries = false;
  }

  searchGroupTypeChanged(): void {
    if (this.filter.GroupSearchType !== GroupSearchType.In) this.filter.OnlyExistInTheSelectedGroup = false;
  }

  selectedCountryChanged(): void {
    this.places.countryChosen();
  }

  cityChanged(): void {
    this.filter.AreaId = 0;
    this.places.offerCities();
  }

  socialStatusChanged(): void {
    if (!this.model.showMarriageDate) this.clear('MarriageDateFrom', 'MarriageDateTo', 'MarriageFrom', 'MarriageTo');
  }

  onSelectedUserSearchTypeChanged(): void {
    if (!this.model.isSearchByUserType) this.filter.UserRolesIds = [];
  }

  advancedSearchUserStatusChange(filter = this.filter): void {
    if (filter.AdvancedSearchUserStatus !== AdvancedSearchUserStatus.InvitationFailed) filter.InvitationType = InvitationType.All;
  }

  /** Puts two dates in order; `chosen` is the one that was just picked. */
  onDatePickerChange({ from, to, isFollowing }: DateRange, chosen: CriterionName): void {
    const [first, last] = [from, to].map((name) => this.dateUtility.parseJsonDate(this.filter[name]));
    if (!first || !last || first <= last) return;
    // A date object of its own, or the picker would go on showing the date that was refused.
    if (isFollowing && chosen === from) this.put(this.filter, to, new Date(first));
    else this.put(this.filter, from, new Date(last));
  }

  askAnotherWay({ way, dates, years }: DateOrYears, chosen: DateSearchType): void {
    this.model[way] = chosen;
    this.clear(dates.from, dates.to, years.from, years.to);
  }

  clear(...names: CriterionName[]): void {
    for (const name of names) this.put(this.filter, name, null);
  }

  private isAsked({ isExpanded }: SearchSection, field: SearchSectionField): boolean {
    return isExpanded && this.mayAsk(field);
  }

  private mayAsk({ securityFied }: SearchSectionField): boolean {
    return !securityFied || this.fieldRights.isMemberFieldEnabled(securityFied);
  }

  private findLostCriteria(filter: MemberFilterDto): MemberFilterDto {
    const lost = this.model.searhSections
      .flatMap(({ fields }) => fields)
      .filter((field) => !this.mayAsk(field) && asks(filter, field))
      .map(({ name }) => [name, filter[name]]);
    return { ...Object.fromEntries(lost), ...criteriaOfOthers(filter, this.model.memberCustomFields) };
  }

  private addLostCriteria(filter: MemberFilterDto): void {
    for (const [name, value] of Object.entries(this.model.lostCriteria) as [CriterionName, unknown][]) {
      const others = name.startsWith('CustomField') ? (filter[name] as unknown[]) : undefined;
      this.put(filter, name, others ? [...others, ...(value as unknown[])] : value);
    }
  }

  private getSelectedGender(): Gender[] {
    const ticked = GENDERS.filter((gender) => this.filter.Gender!.includes(gender));
    return ticked.length === GENDERS.length ? [Gender.All] : ticked;
  }

  private complete(filter: MemberFilterDto): void {
    if (filter.UsersSearchType !== UsersSearchType.User) filter.AdvancedSearchUserStatus = AdvancedSearchUserStatus.All;
    this.advancedSearchUserStatusChange(filter);
    // Asked for beside that grade alone.
    if (!filter.GradeValues?.includes(GradeKey.graduated)) filter.GraduationYearFrom = filter.GraduationYearTo = null;
    for (const [name, value] of Object.entries(WHEN_EMPTY)) {
      if (!filter[name as CriterionName]) this.put(filter, name as CriterionName, value);
    }
    filter.DeaconRank ??= null;
    filter.UserRolesIds ??= [];
  }

  private withAllChoices(filter: MemberFilterDto): MemberFilterDto {
    const choices = allChoices();
    const given = Object.fromEntries(Object.entries(filter).filter(([, value]) => value !== null));
    const ticked = filter.Gender?.length && !filter.Gender.includes(Gender.All) ? filter.Gender : choices.Gender;
    return { ...choices, ...given, Gender: ticked };
  }

  private setAgeFilter(): void {
    const { AgeFrom, AgeTo, BirthdateFrom, BirthdateTo } = this.filter;
    if (AgeFrom || AgeTo) this.model.ageRadioBtn = DateSearchType.years;
    else if (BirthdateFrom || BirthdateTo) this.model.ageRadioBtn = DateSearchType.date;
  }

  private setMarriageFilter(): void {
    this.socialStatusChanged();
    const { MarriageFrom, MarriageTo, MarriageDateFrom, MarriageDateTo } = this.filter;
    if (MarriageFrom || MarriageTo) this.model.martialStatusRadioBtn = DateSearchType.years;
    else if (MarriageDateFrom || MarriageDateTo) this.model.martialStatusRadioBtn = DateSearchType.date;
  }

  /** The names of chosen items as they are today. */
  private setSelectedTextInFilter(): void {
    for (const { field, name, list } of LOOKUPS) {
      const item = this.model.advancedSearchVm[list]?.find(({ Key }) => Key === this.filter[field]);
      if (item) this.put(this.filter, name, item.Value);
    }
  }

  private openPanelHasDataOnly(filter: MemberFilterDto): void {
    for (const section of this.model.searhSections) section.isExpanded = section.fields.some((field) => asks(filter, field));
  }

  private put(filter: MemberFilterDto, name: CriterionName, value: unknown): void {
    (filter as Record<string, unknown>)[name] = value;
  }
}
