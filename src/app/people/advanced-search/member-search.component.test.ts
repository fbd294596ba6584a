import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import {
  AdvancedSearchUserStatus,
  ControlType,
  Gender,
  GroupSearchType,
  InvitationType,
  MemberEntryType,
  SocialStatus,
  UsersSearchType,
} from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { MemberFieldConfiguration, MemberFieldSectionDto } from '@app/core/state/member-fields';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { applicationSettings, granted, userSettings } from '@app/core/testing/records';
import type { AdvancedSearchVm } from './advanced-search-vm';
import type { CriterionName, MemberFilterDto } from './member-filter-dto';
import { MemberSearchComponent } from './member-search.component';
import { DateSearchType } from './member-search-model';
import type { SectionName } from './search-sections';

const { Text, Number: Numbers, Date: Day, List, File: Files, Boolean: Flag } = MemberEntryType;

const field = (ColumnKeyString: string) =>
  ({ ColumnKeyString, CanRead: true, FieldConfigurationDto: {} }) as MemberFieldConfiguration;
const ownField = (id: number, type: MemberEntryType, SectionId = 1) =>
  ({
    ColumnKeyString: '',
    CanRead: true,
    IsCustomField: true,
    MemberEntryType: type,
    FieldConfigurationDto: {
      ChurchServiceMemberFieldId: id,
      ControlType: ControlType.TextField,
      SectionId,
      Order: id,
      IsShown: true,
    },
  }) as MemberFieldConfiguration;
const choices = (...names: string[]) => names.map((Value, at) => ({ Key: at + 1, Value }));

const EGYPT = 6;
const KENYA = 7;
const lists: AdvancedSearchVm = {
  Countries: [
    { Key: EGYPT, Value: 'Egypt', IsDefault: true },
    { Key: KENYA, Value: 'Kenya' },
  ],
  Cities: [{ Key: 0, Value: 'All' }, ...choices('Cairo', 'Giza')],
  AreasList: [
    { Id: 0, Name: 'All', CityId: 0 },
    { Id: 11, Name: 'Maadi', CityId: 1 },
    { Id: 21, Name: 'Dokki', CityId: 2 },
  ],
  MinistriesList: choices('Choir'),
  MissingDataList: [{ Key: 'Email', Value: 'Email' }],
  JobsList: choices('Baker', 'Teacher'),
};

describe('the advanced people search', () => {
  let server: PlayedServer;
  let fixture: ComponentFixture<MemberSearchComponent>;
  let search: MemberSearchComponent;

  function open(fields: MemberFieldConfiguration[] = Object.keys(MemberFields).map(field), permissions: string[] = []): void {
    const globals = TestBed.inject(Globals);
    globals.ApplicationSettings = applicationSettings({ EnableMultiCountries: true });
    globals.currentUserSettingsVm = userSettings({
      LightSecurityPermissions: granted(...permissions),
      MemberFieldsConfigurations: fields,
      Sections: [
        { Id: 1, Column: 2, Order: 1 },
        { Id: 2, Column: 1, Order: 5 },
      ] as MemberFieldSectionDto[],
    });
    fixture = TestBed.createComponent(MemberSearchComponent);
    search = fixture.componentInstance;
    search.advancedSearchVm = lists;
    search.showFamilySearchCriteria = true;
  }

  const opened = () => search.model.searhSections.filter(({ isExpanded }) => isExpanded).map(({ name }) => name);
  const stored = (filter: MemberFilterDto): MemberFilterDto => JSON.parse(JSON.stringify(filter));

  beforeEach(() => {
    server = playServer(provideTranslateService());
    open();
  });

  it.each<[string, SectionName, MemberFilterDto, whileOpen: MemberFilterDto, whileClosed: MemberFilterDto]>([
    ['two of three genders', 'gender', { Gender: [Gender.Unknown, Gender.Male] }, { Gender: [1, 3] }, { Gender: [0] }],
    ['all genders', 'gender', {}, { Gender: [0] }, { Gender: [0] }],
    [
      'a mobile state, and who gets no texts',
      'mobileValidation',
      { MobileNumberValidation: 2, MemberTextStatus: 2 },
      { MobileNumberValidation: 2, MemberTextStatus: 2 },
      { MobileNumberValidation: 0, MemberTextStatus: 0 },
    ],
    ['an e-mail choice', 'email', { MemberEmailType: 1 }, { MemberEmailType: 1 }, { MemberEmailType: null }],
    [
      'an address',
      'address',
      { CityId: 2, AddressLine: ' 5 Nile Street ', ZipCode: '11511' },
      { CountryId: EGYPT, CityId: 2, AreaId: 0, AddressLine: '5 Nile Street', ZipCode: '11511' },
      { CountryId: 0, CityId: 0, AreaId: 0, AddressLine: '', ZipCode: '' },
    ],
    [
      'years of marriage',
      'socialStatus',
      { SocialStatus: SocialStatus.Married, MarriageFrom: 10 },
      { SocialStatus: SocialStatus.Married, MarriageFrom: 10 },
      { SocialStatus: 0, MarriageFrom: null },
    ],
    [
      'another grade than "graduated", whose years are hidden then',
      'educationTypeAndPlace',
      { GradeValues: [3], GraduationYearFrom: 2015 },
      { GradeValues: [3], GraduationYearFrom: null },
      { GradeValues: [], GraduationYearFrom: null },
    ],
    ['the lowest rank', 'deacon', { DeaconRank: 0 }, { DeaconRank: 0 }, { DeaconRank: null }],
    [
      'a failed invitation',
      'usersRoles',
      {
        UsersSearchType: UsersSearchType.User,
        AdvancedSearchUserStatus: AdvancedSearchUserStatus.InvitationFailed,
        InvitationType: InvitationType.Sms,
      },
      { AdvancedSearchUserStatus: 3, InvitationType: 1 },
      { UsersSearchType: 0, AdvancedSearchUserStatus: 0, InvitationType: 0 },
    ],
    [
      'a day, as it is here',
      'joinDate',
      { JoinDateFrom: new Date(2024, 2, 5) },
      { JoinDateFrom: '2024-03-05T00:00' },
      { JoinDateFrom: null },
    ],
  ])('asks for %s only while its panel is open', (_, section, entered, whileOpen, whileClosed) => {
    Object.assign(search.model.filterDto, entered);
    expect(search.getMemberFilterDto()).toMatchObject(whileClosed);
    search.openPanel(section);
    expect(search.getMemberFilterDto()).toMatchObject(whileOpen);
  });

  it('goes on asking for what the user can no longer ask, until that is taken out', () => {
    const readable = Object.keys(MemberFields).filter((name) => name !== MemberFields.BirthDate);
    open([...readable.map(field), ownField(2, Text)]);
    const [gone, known] = [1, 2].map((ChurchServiceMemberFieldId) => ({ ChurchServiceMemberFieldId, Value: 'green' }));
    search.filterDto = { AgeFrom: 30, TalentsAndHobbies: 'Chess', CustomFieldTexts: [gone, known] };
    expect(search.getMemberFilterDto()).toMatchObject({
      AgeFrom: 30,
      TalentsAndHobbies: 'Chess',
      CustomFieldTexts: [known, gone],
    });
    fixture.detectChanges();
    const notice = (fixture.nativeElement as HTMLElement).querySelector('[role=status]')!;
    notice.querySelector('button')!.click();
    expect(search.getMemberFilterDto()).toMatchObject({
      AgeFrom: null,
      TalentsAndHobbies: 'Chess',
      CustomFieldTexts: [known],
    });

    // A file that isn't asked for stands in every such search.
    search.filterDto = { CustomFieldAttachments: [{ ChurchServiceMemberFieldId: 9, HasAttachment: null }] };
    expect(search.hasLostCriteria).toBe(false);
  });

  it('shows a stored search in the panels where it asks for something, and stores the same again', () => {
    const asked: MemberFilterDto = {
      AgeFrom: 30,
      SocialStatus: SocialStatus.Widowed,
      MarriageDateTo: '2010-05-01T00:00',
      Gender: [Gender.Female],
      MinistrySearchType: GroupSearchType.In,
      Ministries: [1],
      OnlyExistInTheSelectedMinistries: true,
      FamilyRoles: [4],
      WorkInfoJobId: 2,
      WorkInfoJobName: 'Old name',
    };
    const given = stored(asked);
    search.filterDto = given;
    expect(opened()).toEqual(['ministries', 'gender', 'age', 'socialStatus', 'educationTypeAndPlace', 'family']);
    expect([search.model.ageRadioBtn, search.model.martialStatusRadioBtn]).toEqual([DateSearchType.years, DateSearchType.date]);
    const built = search.getMemberFilterDto();
    expect(built).toMatchObject({ ...asked, WorkInfoJobName: 'Teacher' });
    expect(given).toEqual(asked);

    search.filterDto = stored(built);
    expect(search.getMemberFilterDto()).toEqual(built);
  });

  it('asks for the church’s own fields, in the order of the person form', () => {
    open([
      ownField(1, Text),
      ownField(2, List),
      ownField(3, Numbers),
      ownField(4, Day),
      ownField(5, Files),
      ownField(6, Flag),
      ownField(7, Text, 2),
    ]);
    const values = ['green', [3, 5], { from: 2 }, { from: new Date(2024, 0, 31), to: null }, undefined];
    expect(search.model.memberCustomFields.map(({ id }) => id)).toEqual([7, 1, 2, 3, 4, 5]);
    search.model.memberCustomFields.slice(1).forEach((one, at) => (one.value = values[at]));
    search.openPanel('customFields');
    const built = stored(search.getMemberFilterDto());
    expect(built).toMatchObject({
      CustomFieldTexts: [{ ChurchServiceMemberFieldId: 1, Value: 'green' }],
      CustomFieldLists: [{ ChurchServiceMemberFieldId: 2, Value: [3, 5] }],
      CustomFieldNumbers: [{ ChurchServiceMemberFieldId: 3, From: 2 }],
      CustomFieldDates: [{ ChurchServiceMemberFieldId: 4, From: '2024-01-31', To: null }],
      CustomFieldAttachments: [{ ChurchServiceMemberFieldId: 5, HasAttachment: null }],
    });

    search.resetSearch();
    search.filterDto = built;
    expect(opened()).toEqual(['customFields']);
    expect(stored(search.getMemberFilterDto())).toMatchObject(built);
  });

  it('clears everything but the group of a group’s page', () => {
    const filter = { Groups: [9], GroupSearchType: GroupSearchType.In, AddressLine: 'Nile' };
    search.filterDto = filter;
    search.resetSearch();
    expect(search.getMemberFilterDto()).toMatchObject({ GroupSearchType: 0, AddressLine: '' });
    expect(search.getMemberFilterDto().Groups).toBeUndefined();

    search.hideGroupsSection = true;
    search.filterDto = filter;
    search.resetSearch();
    expect(search.getMemberFilterDto()).toMatchObject({ Groups: [9], GroupSearchType: GroupSearchType.In });
  });

  const early = new Date(2024, 0, 1);
  const late = new Date(2024, 5, 1);
  it.each<[string, CriterionName, CriterionName, boolean, 'from' | 'to', Date]>([
    ['To follows From', 'BirthdateFrom', 'BirthdateTo', true, 'from', late],
    ['From follows To', 'BirthdateFrom', 'BirthdateTo', true, 'to', early],
    ['From steps back', 'JoinDateFrom', 'JoinDateTo', false, 'from', early],
  ])('puts dates in order: %s', (_, from, to, isFollowing, end, both) => {
    const { filterDto } = search.model;
    for (const stored of [early, '2024-01-01T00:00']) {
      Object.assign(filterDto, { [from]: late, [to]: stored });
      search.manager.onDatePickerChange({ from, to, isFollowing }, end === 'from' ? from : to);
      expect([from, to].map((name) => new Date(filterDto[name] as Date))).toEqual([both, both]);
      expect(filterDto[from]).not.toBe(filterDto[to]);
    }
  });

  it('offers the places of the country and state chosen last, whatever is answered first', () => {
    const { model, manager } = search;
    const areas = () => model.displayedAreasList.map(({ Name }) => Name);
    model.filterDto.CityId = 2;
    manager.cityChanged();
    expect(areas()).toEqual(['All', 'Dokki']);

    model.filterDto.CountryId = KENYA;
    manager.selectedCountryChanged();
    server.request('ListCities?countryId=7').flush(choices('Nairobi', 'Mombasa'));
    expect([model.filterDto.CityId, areas()]).toEqual([1, []]);
    model.filterDto.CityId = 2;
    manager.cityChanged();
    const [mombasa] = server.requests('ListAreas?cityId=2');
    model.filterDto.CityId = 1;
    manager.cityChanged();
    server.request('ListAreas?cityId=1').flush(choices('Karen'));
    expect([mombasa.cancelled, areas()]).toEqual([true, ['Karen']]);

    // Lists that only bring other ministries leave the address alone; a new set of places begins at home.
    search.advancedSearchVm = { ...lists, MinistriesList: [] };
    expect([model.filterDto.CountryId, areas()]).toEqual([KENYA, ['Karen']]);
    search.advancedSearchVm = stored(lists as MemberFilterDto) as AdvancedSearchVm;
    expect(model.filterDto.CountryId).toBe(EGYPT);
  });

  it('shows the panels that the rights and lists allow', () => {
    const titles = () => search.panels.map(({ name }) => name);
    expect(titles()).toContain('searchType');
    expect(titles()).not.toContain('notes');
    open([field(MemberFields.ZipCode)], ['memberNotes/read', 'scheduleDates/registration']);
    search.advancedSearchVm = { ...lists, MinistriesList: [], MissingDataList: undefined };
    search.churchServiceGroups = choices('Youth');
    search.hideGroupsSection = true;
    expect(titles()).toEqual(['address', 'meetings', 'creationDate', 'lastModifiedDate', 'mobileValidation', 'email', 'notes']);
  });
});
