import type { KeyValue } from '@app/core/data/key-value';

type Choices<Key = number> = KeyValue<Key, string>[];

/** A city, with the state or province where it lies; the one with the id 0 stands for all and lies everywhere. */
export interface SearchArea {
  Id: number;
  Name: string;
  CityId: number;
}

/** What can be chosen in the advanced search. The people page begins with its saved searches alone. */
export interface AdvancedSearchVm {
  SavedFilters?: Choices;
  Countries?: Choices;
  /** The states or provinces. */
  Cities?: Choices;
  AreasList?: SearchArea[];
  /** Each ministry's `Description` is the heading under which it stands. */
  MinistriesList?: Choices;
  Calendars?: Choices;
  ChurchList?: Choices;
  EducationTypesList?: Choices;
  EducationPlacesList?: Choices;
  QualificationsList?: Choices;
  JobsList?: Choices;
  GradesList?: Choices;
  RanksOfDeaconsList?: Choices;
  RolesList?: Choices;
  UserInvitationStatusList?: Choices;
  /** Fields of a person. */
  MissingDataList?: Choices<string>;
}
