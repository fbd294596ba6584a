import type { KeyValue } from '@app/core/data/key-value';
import type { DateValue, MemberModel } from './member-model';

type Choices = KeyValue<number, string>[];

/** A person with everything that the person form chooses from. */
export interface MemberVm {
  Model: MemberModel;
  Countries: Choices;
  /** The states or provinces of the person's country. */
  Cities: Choices;
  /** The cities of the person's state. */
  Areas: Choices | null;
  Jobs: Choices;
  Qualifications: Choices;
  EducationTypes: Choices;
  EducationPlaces: Choices;
  Churches: Choices;
  GradesList: Choices;
  SocialStatusList: Choices;
  RanksOfDeacons: Choices | null;
  MemberGroups: Choices | null;
  /** The latest day on which the person may have joined. */
  MemberFirstAttendance: DateValue;
  /** The day of the year on which grades move up. */
  GradeUpdateDate: DateValue;
  /** The fourth name is the name in the person's own language. */
  IsNativeNameAllowed: boolean;
  CanChangeHomeChurch: boolean;
  LastHomeChurchChangeDate: DateValue;
}
