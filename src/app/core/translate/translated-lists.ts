import {
  AttendeeType,
  EventPrivacy,
  FamilyRole,
  FrequencyType,
  MemberEmailType,
  MemberTextStatus,
  MobileNumberValidation,
  SocialStatus,
  UsersSearchType,
} from '../enums/enums';

export interface ListItem<Key = number, Value = string> {
  Key: Key;
  Value: Value;
}

/** The selectable lists that many forms share, with their labels in the current language. */
export abstract class TranslatedLists {
  abstract instant(key: string): string;

  getSocialStatusList(): ListItem<SocialStatus>[] {
    return this.list([
      [SocialStatus.All, 'common.all'],
      [SocialStatus.Unknown, 'socialStatus.unknown'],
      [SocialStatus.Single, 'socialStatus.single'],
      [SocialStatus.Married, 'socialStatus.married'],
      [SocialStatus.Widowed, 'socialStatus.widowed'],
      [SocialStatus.Engaged, 'socialStatus.engaged'],
      [SocialStatus.Divorce, 'socialStatus.divorce'],
      [SocialStatus.Separated, 'socialStatus.separated'],
    ]);
  }

  getUsersSearchTypeList(): ListItem<UsersSearchType>[] {
    return this.list([
      [UsersSearchType.All, 'usersSearchType.all'],
      [UsersSearchType.User, 'usersSearchType.user'],
      [UsersSearchType.NotUser, 'usersSearchType.notUser'],
    ]);
  }

  getMobileValidation(): ListItem<MobileNumberValidation>[] {
    return this.list([
      [MobileNumberValidation.All, 'mobileNumberValidation.all'],
      [MobileNumberValidation.NotFound, 'mobileNumberValidation.notFound'],
      [MobileNumberValidation.Invalid, 'mobileNumberValidation.invalid'],
      [MobileNumberValidation.Valid, 'mobileNumberValidation.valid'],
    ]);
  }

  getMemberEmailTypes(): ListItem<MemberEmailType>[] {
    return this.list([
      [MemberEmailType.All, 'common.all'],
      [MemberEmailType.Email, 'member.mayEmail'],
      [MemberEmailType.DoNotEmail, 'member.doNotEmail'],
    ]);
  }

  getMemberTextStatusTypes(): ListItem<MemberTextStatus>[] {
    return this.list([
      [MemberTextStatus.All, 'common.all'],
      [MemberTextStatus.Sms, 'member.mayText'],
      [MemberTextStatus.DoNotText, 'member.doNotText'],
    ]);
  }

  /** Here the text is the key and the role its value. */
  getFamilyRoleList(): ListItem<string, FamilyRole>[] {
    return this.reversedList([
      [FamilyRole.GrandParent, 'familyRole.grandParent'],
      [FamilyRole.Primary, 'familyRole.primary'],
      [FamilyRole.Spouse, 'familyRole.spouse'],
      [FamilyRole.Child, 'familyRole.child'],
      [FamilyRole.Sibling, 'familyRole.sibling'],
      [FamilyRole.Other, 'familyRole.other'],
    ]);
  }

  getYesNoOptionsList(): ListItem[] {
    return this.list([
      [1, 'common.Unknown'],
      [2, 'common.No'],
      [3, 'common.Yes'],
    ]);
  }

  /** Here the text is the key and the day number its value. */
  getDaysOfWeekList(): ListItem<string, number>[] {
    const days = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];
    return this.reversedList(days.map((day, number) => [number, `weekDays.${day}`]));
  }

  get attendanceTypes(): ListItem<AttendeeType>[] {
    return this.list([
      [AttendeeType.All, 'usersSearchType.all'],
      [AttendeeType.Groups, 'common.groups'],
      [AttendeeType.Individuals, 'common.individuals'],
      [AttendeeType.FormSubmissions, 'common.formSubmissions'],
      [AttendeeType.NoAttendee, 'common.noAttendee'],
    ]);
  }

  get privacyEvents(): { text: string; value: EventPrivacy }[] {
    return [
      { text: this.instant('schedulePage.privacyEvent.users'), value: EventPrivacy.Users },
      { text: this.instant('schedulePage.privacyEvent.members'), value: EventPrivacy.Members },
      { text: this.instant('schedulePage.privacyEvent.public'), value: EventPrivacy.Public },
    ];
  }

  get recurrenceTypes(): ListItem<FrequencyType>[] {
    return this.list([
      [FrequencyType.Daily, 'schedulePage.recurrenceTypeDaily'],
      [FrequencyType.Weekly, 'schedulePage.recurrenceTypeWeekly'],
      [FrequencyType.Every2Weeks, 'schedulePage.recurrenceTypeTwoWeeks'],
      [FrequencyType.Monthly, 'schedulePage.recurrenceTypeMonthly'],
    ]);
  }

  private list<Key>(entries: readonly (readonly [Key, string])[]): ListItem<Key>[] {
    return entries.map(([Key, text]) => ({ Key, Value: this.instant(text) }));
  }

  private reversedList<Value>(entries: readonly (readonly [Value, string])[]): ListItem<string, Value>[] {
    return entries.map(([Value, text]) => ({ Key: this.instant(text), Value }));
  }
}
