/**
 * Fields that hold a list in every answer. A person's groups are not among them: who comes without a list goes back without
 * one. A test of the service knows which ones belong here.
 */
export const ALWAYS_LISTS = new Set(
  `
  AccountGroups AllCountriesWithDefaultselected AreaList Areas AreasList Attachments AvailableChurchServices
  AvailableCurrencies AvailableParentChurchServices BatchesList BookingMembers Calendars CalendarsForEventsAttendance
  CalendarsList Candidates Cards CategoriesIds Children ChildrenChurchServices ChurchAdmins ChurchList
  ChurchServiceFeatures ChurchServicesInfo ChurchServicesTreeForCopy ChurchServicesTreeForMove Churches Cities CityList
  Columns Constructs ContributionFunds Countries CountryList CustomFieldAttachments CustomFieldDates CustomFieldList
  CustomFieldLists CustomFieldNumbers CustomFieldText CustomFieldTexts CustomFields Data Dates DatesAndCount DatesList
  DependencyFields DetailsViewModels DoneFollowupsCount Durations EducationPlaces EducationPlacesList EducationTypes
  EducationTypesList ElectedPersons Elections EmailAvailableVariables Entries EventCardInstances EventVolunteerRoles
  FamilyMembers FamilyMembersList FamilyRoles FieldEntryAttachments FieldEntryDates FieldEntryLists FieldEntryNumbers
  FieldEntryTexts Fields FilterByFollowedUpOrNot FinalResult FollowTypes FollowUpTypes FollowupActions FollowupActionsList
  FollowupTypes FormFieldOptions FormFields FormNotificationRecipients FormUserFieldAttachments FormUserFieldDates
  FormUserFieldList FormUserFieldNumbers FormUserFieldText FormsList Funds FundsAmount FundsList GradeValues GradesList
  GroupsList Instances InstancesViewModels InvalidDates InvalidMembers Jobs JobsList Leaders LightSecurityPermissions
  LiteFollowers LiteMembers MailChimpLists MainFields Managers MemberDirectoryFieldSettings MemberFieldSections
  MemberFields MemberFieldsConfigurations MemberList MemberMinistries MemberPaymentSources MemberRoleFieldsConfigurations
  Members MembersList MenuChurchServices MenuItems Methods MethodsAmount MethodsList Ministries MinistriesList
  MinistriesWithGroups MinistryGroupVms MinistryGroups MissedCustomFields MissingDataList NominatedMembers Nominations
  NotVisibleItems NumberOfContributionsList PaymentCustomers People Permissions ProfileFields Qualifications
  QualificationsList RanksOfDeacons RanksOfDeaconsList RegisterThanksMsgVariables RelatedFamilyMembers ResponsibleList
  Roles RolesList SavedFilters ScheduleGroupStatistics ScheduleGroups ScheduleMemberVolunteers SchedulesList Sections
  SelectedDays SelectedMemberIds SelectedOrExcludedIds SelectedSpiritualExerciseIds
  SelectedUsersForRegistrationNotifications SessionViewModels Sessions SetupGroupsList SmsAvailableVariables
  SocialStatusList Tags Templates Tickets UserInvitationStatusList UserList UserMinistries UserRoles UserRolesIds
  UsersForNotifications UsersForRegistrationNotifications Volunteers Warnings
  `
    .trim()
    .split(/\s+/),
);

/** An id as a text. Longer digits are no ids, and leading zeros would be lost. */
const ID = /^(0|-?[1-9]\d{0,9})$/;

/**
 * One form for what services write differently: a list that is empty may come as null, and the id of a choice
 * ({ `Key`, `Value` }) as a text. The answer itself is changed.
 */
export function filledAnswer<Answer>(answer: Answer): Answer {
  if (Array.isArray(answer)) answer.forEach(filledAnswer);
  else if (typeof answer === 'object' && answer !== null) fillRecord(answer as Record<string, unknown>);
  return answer;
}

function fillRecord(record: Record<string, unknown>): void {
  for (const name in record) {
    const value = record[name];
    if (value === null && ALWAYS_LISTS.has(name)) record[name] = [];
    else if (typeof value === 'object') filledAnswer(value);
  }
  const { Key, Value } = record;
  if (typeof Key === 'string' && (Value === null || typeof Value === 'string') && ID.test(Key)) record['Key'] = Number(Key);
}
