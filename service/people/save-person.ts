import { Constants } from '@app/core/constants/constants';
import { Gender, RoleType, SocialStatus } from '@app/core/enums/enums';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { InvalidForm, NotAllowed } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { photoPath } from '../shared/photo';
import { groupList } from './choice-lists';
import { enteredEmail, tellOldEmail } from './entered-email';
import { relativesOf, saveFamily, saveRelated, shareWithFamily, withRelatives } from './family';
import { addressFields, copyField, SystemField } from './field-parts';
import { chosen } from './lookups';
import { checkOwnFamily, checkWaiting, fieldConfigurations, isOfContacts, mayOpenRecords } from './member-fields';
import { isReadableFor, View } from './member-record';
import { emptyPerson } from './new-person';
import { fieldIds, mergeValues } from './own-fields';
import { sentFiles } from './person-files';
import { HomeAddress, people, Person } from './records';
import { changesOfFamilies, hasChanges, recordRevision, RevisionAction } from './revisions';
import { isInScope } from './scope';
import { SentPerson } from './sent-person';

type Parts = Omit<Person, 'Id'>;

const { Constructs, Permissions } = Constants.Security;

const SSN = /^\d{14}$/;

const texts = {
  nameMissing: { en: 'First name and last name are required.', ar: 'الاسم الأول واسم العائلة مطلوبان.' },
  ssn: { en: 'National ID Number must be 14 digits.', ar: 'يجب أن يتكون الرقم القومي من 14 رقمًا.' },
  ssnInUse: { en: 'This National ID Number is already registered', ar: 'هذا الرقم القومي مسجل بالفعل' },
  email: { en: 'Invalid e-mail address.', ar: 'البريد الإلكتروني غير صحيح.' },
  future: { en: 'The birth date lies in the future.', ar: 'تاريخ الميلاد في المستقبل.' },
  noGroup: { en: 'Please choose a group.', ar: 'من فضلك اختر مجموعة.' },
} satisfies Record<string, Text>;

/** Stores a new person, with the relatives that were added in the same form. */
export function createPerson(call: Call, sent: SentPerson, view: View = 'staff'): Person {
  const known = storedRelatives(call, sent);
  const before = withRelatives(call, known);
  const person = addPerson(call, sent, view);
  // A family that registers itself has no rights yet.
  if (view === 'profile' || mayChange(call, 'FamilyMember', view, true)) saveRelatives(call, person, sent, view, known);
  const isUnseen = view === 'profile' && !call.may(Constructs.Members, Permissions.Add);
  return recorded(call, isUnseen ? 'register' : 'create', person.Id, before);
}

/** Changes what the sender may change and keeps everything else. */
export function updatePerson(call: Call, sent: SentPerson, stored: Person, view: View): Person {
  const known = [stored, ...relativesOf(call, stored.FamilyId), ...storedRelatives(call, sent, stored)];
  const before = withRelatives(call, known);
  const saved = () => call.store.get(people, stored.Id)!;
  call.store.save(people, { ...valuesToStore(call, sent, stored, view), Id: stored.Id });
  if (saved().UnconfirmedEmail) tellOldEmail(call, stored.Email, saved().Email);
  if (mayChange(call, 'FamilyMember', view)) {
    if (sent.RelatedFamilyMembers) saveRelated(call, saved(), sent.RelatedFamilyMembers, view);
    saveRelatives(call, saved(), sent, view, known);
    // Nothing empty goes to the family.
    const { Telephone, Address } = saved();
    const shared = [
      ...(sent.ApplyPhoneToAllFamily && Telephone ? (['Telephone'] as const) : []),
      ...(sent.Address?.ApplyOnAllFamilyMembers && isFilledIn(Address) ? addressFields : []),
    ];
    shareWithFamily(
      call,
      saved(),
      shared.filter((field) => mayChange(call, field, view)),
    );
  }
  return recorded(call, view === 'profile' ? 'profile' : 'check', stored.Id, before);
}

/** The country and the city are there from the start. */
function isFilledIn({ CountryId: _country, CityId: _city, ...address }: HomeAddress): boolean {
  return Object.values(address).some(Boolean);
}

function addPerson(call: Call, sent: SentPerson, view: View): Person {
  return call.store.add(people, { ...valuesToStore(call, sent, undefined, view), CreatedById: authorId(call) });
}

/** One save is one revision: of the person, and of the relatives whom it added or changed. */
function recorded(call: Call, action: RevisionAction, id: number, before: Readonly<Person>[]): Person {
  const person = call.store.get(people, id)!;
  const touched = new Set([id, ...[...relativesOf(call, person.FamilyId), ...before].map((one) => one.Id)]);
  const after = [...touched].map((one) => call.store.get(people, one)!);
  const [own, ...others] = changesOfFamilies(call, before, after);
  recordRevision(call, action, [own, ...others.filter(hasChanges)]);
  return person;
}

/** People who register themselves are nobody's work. */
function authorId({ identity }: Call): number {
  return identity.user?.MemberId ?? 0;
}

export function isSsnInUse({ store }: Call, ssn: string, accountId: number, exceptId: number): boolean {
  return (
    store.find(people, (one) => one.SSN === ssn && one.AccountId === accountId && one.Id !== exceptId && !one.IsDeleted) !==
    undefined
  );
}

function saveRelatives(call: Call, person: Person, sent: SentPerson, view: View, known: Readonly<Person>[]): void {
  if (!sent.FamilyMembers) return;
  const together = [person, ...storedRelatives(call, sent, person).filter(({ Id }) => Id !== person.Id)];
  const joining = together.slice(1).filter(({ FamilyId }) => !FamilyId || FamilyId !== person.FamilyId);
  if (!joining.every((one) => mayLink(call, one, view))) throw new NotAllowed();
  if (joining.length > 0) {
    checkWaiting([person, ...known]);
    checkOwnFamily(call, known);
    // An entry that comes along with the relative who has typed it is still only a name.
    const isBrought = ({ Id, FamilyId }: Readonly<Person>) =>
      !!FamilyId && together.some((other) => other.Id !== Id && other.FamilyId === FamilyId);
    for (const one of [person, ...joining])
      if (one.IsNamedByRelative && !isBrought(one)) call.store.save(people, { ...one, IsNamedByRelative: false });
  }
  // A group leader could type somebody's name into the own family and, once the office has merged the two, read that record.
  const isOnlyNamed = view === 'profile' || (!!call.findOwnPerson(person.Id) && !mayOpenRecords(call));
  saveFamily(call, person, rowsOf(call, sent, person), (member) => {
    if (view === 'staff' && !call.may(Constructs.Members, Permissions.Add)) throw new NotAllowed();
    // Whoever waits for approval brings nobody in past it.
    const relative = {
      ...addPerson(call, member, view),
      IsPendingApproval: person.IsPendingApproval,
      IsNamedByRelative: isOnlyNamed,
    };
    call.store.save(people, relative);
    return relative;
  });
}

/** The people of the sent family who are there already. */
function storedRelatives(call: Call, sent: SentPerson, stored?: Readonly<Person>): Readonly<Person>[] {
  return rowsOf(call, sent, stored).flatMap((row) =>
    row.IsCurrentMember || row.MemberData ? [] : (call.store.get(people, row.MemberId) ?? []),
  );
}

/** The sent family without those whose place has changed since the sender read it. */
function rowsOf({ store }: Call, { FamilyMembers }: SentPerson, stored?: Readonly<Person>) {
  const rows = FamilyMembers ?? [];
  const own = rows.find(({ IsCurrentMember }) => IsCurrentMember);
  return rows.filter(({ IsCurrentMember, MemberId, FamilyId }) => {
    if (IsCurrentMember || !FamilyId) return true;
    const now = store.get(people, MemberId)?.FamilyId;
    // Either they are relatives still, or they join from the family in which they were found.
    return now && (now === stored?.FamilyId || (now === FamilyId && FamilyId !== own?.FamilyId));
  });
}

/** Relatives read and change each other's records: staff link whom they may see, with that family, and members nobody. */
function mayLink(call: Call, person: Readonly<Person>, view: View): boolean {
  return view === 'staff' && [person, ...relativesOf(call, person.FamilyId)].some((one) => isInScope(one, call.access!));
}

function valuesToStore(call: Call, sent: SentPerson, stored: Person | undefined, view: View): Parts {
  const target: Parts = stored ? structuredClone(stored) : emptyPerson(call.store, call.churchService);
  check(call, sent, target.AccountId, stored?.Id ?? 0);
  const values = sentParts(call, sent, target);
  const configured = fieldConfigurations(call.store, call.churchService, call.access?.role);
  const fields = configured.filter((field) => isOpen(field, view, !stored));
  for (const field of fields) if (!field.IsCustomField) copyField(field.ColumnKeyString as SystemField, values, target);
  // Whoever may only read an address still says whether anything is to be sent there.
  for (const { ColumnKeyString: key } of configured.filter(isReadableFor[view])) {
    if (key === 'Email') target.UnsubscribeEmails = values.UnsubscribeEmails;
    if (key === 'Mobile') target.UnsubscribeSms = values.UnsubscribeSms;
  }
  // Group leaders have to name a group in any case, and find nobody who is in none.
  if (!stored && call.access?.role.RoleType === RoleType.GroupLeader) target.GroupIds = values.GroupIds;
  const CustomFieldAttachments = sentFiles(call, sent.CustomFieldAttachments ?? [], target.CustomFieldAttachments);
  Object.assign(
    target,
    mergeValues(
      target,
      { ...sent, CustomFieldAttachments },
      fieldIds(fields, () => true),
    ),
  );
  const isOffice = view !== 'profile' && call.access?.role.RoleType !== RoleType.GroupLeader;
  return {
    ...target,
    ...(target.Email !== stored?.Email && { ...enteredEmail(call, target.Email), ClaimedEmail: isOffice ? '' : target.Email }),
    ...(target.Mobile !== stored?.Mobile && { ClaimedMobile: isOffice ? null : target.Mobile }),
    IsContact: stored?.IsContact ?? Boolean(sent.IsContact),
    MarriageDate: [SocialStatus.Married, SocialStatus.Widowed].includes(target.SocialStatus) ? target.MarriageDate : null,
    // One of the church's forms may have asked for the day alone, which the person form hides while the status isn't known.
    ...(target.SocialStatus === SocialStatus.Unknown &&
      stored?.SocialStatus === SocialStatus.Unknown && { MarriageDate: stored.MarriageDate }),
    EngagementDate: target.SocialStatus === SocialStatus.Engaged ? target.EngagementDate : null,
    LastModifiedOn: call.now.toISOString(),
    LastModifiedById: authorId(call),
  };
}

function isOpen(field: MemberFieldConfiguration, view: View, isNew: boolean): boolean {
  if (view === 'contact') return isOfContacts(field);
  if (view === 'profile') return field.CanManageOnProfile || (isNew && field.CanAddOnProfile);
  return field.CanManage || (isNew && field.CanAdd);
}

function mayChange(call: Call, field: SystemField, view: View, isNew = false): boolean {
  const found = fieldConfigurations(call.store, call.churchService, call.access?.role).find(
    (one) => one.ColumnKeyString === field,
  );
  return found !== undefined && isOpen(found, view, isNew);
}

function check(call: Call, sent: SentPerson, accountId: number, id: number): void {
  const faults: Text[] = [];
  if (!sent.Name?.FirstName || !sent.Name.SecondName) faults.push(texts.nameMissing);
  if (sent.SSN && !SSN.test(sent.SSN)) faults.push(texts.ssn);
  else if (sent.SSN && isSsnInUse(call, sent.SSN, accountId, id)) faults.push(texts.ssnInUse);
  if (sent.Email && !Constants.Regex.emailRegex.test(sent.Email)) faults.push(texts.email);
  if ((sent.Birthdate ?? '') > call.today) faults.push(texts.future);
  const isLeader = call.access?.role.RoleType === RoleType.GroupLeader;
  if (isLeader && !id && !sent.IsContact && groupsAfter(call, [], sent.SelectedGroupsIds).length === 0)
    faults.push(texts.noGroup);
  if (faults.length > 0) throw new InvalidForm(faults);
}

/** The sent record in the shape in which a person is stored. */
function sentParts(call: Call, sent: SentPerson, stored: Parts): Parts {
  const choice = (...[list, value]: [Parameters<typeof chosen>[2], Parameters<typeof chosen>[3]]) =>
    chosen(call.store, stored.AccountId, list, value);
  const { WorkInfo, EducationInfo, SpiritualInfo } = sent;
  return {
    ...stored,
    ...sent,
    Name: { ...stored.Name, ...sent.Name },
    PhotoPath: photoPath(call, sent, stored.PhotoPath) || null,
    Gender: sent.Gender || Gender.Unknown,
    SocialStatus: sent.SocialStatus || SocialStatus.Unknown,
    Birthdate: sent.Birthdate ?? null,
    MarriageDate: sent.MarriageDate ?? null,
    EngagementDate: sent.EngagementDate ?? null,
    BaptismDate: sent.BaptismDate ?? null,
    JoinDate: sent.JoinDate ?? null,
    Email: sent.Email ?? '',
    Mobile: sent.Mobile || null,
    Telephone: sent.Telephone || null,
    Address: { ...stored.Address, ...sent.Address?.Model },
    GroupIds: groupsAfter(call, stored.GroupIds, sent.SelectedGroupsIds),
    WorkInfo: { WorkPlace: WorkInfo?.WorkPlace ?? '', Job: choice('Jobs', WorkInfo?.Job) },
    EducationInfo: {
      Qualification: choice('Qualifications', EducationInfo?.Qualification),
      EducationType: choice('EducationTypes', EducationInfo?.EducationType),
      EducationPlace: choice('EducationPlaces', EducationInfo?.EducationPlace),
      GradeValue: EducationInfo?.GradeValue || stored.EducationInfo.GradeValue,
      GraduationYear: EducationInfo?.GraduationYear ?? null,
    },
    SpiritualInfo: { ...stored.SpiritualInfo, ...SpiritualInfo, Church: choice('Churches', SpiritualInfo?.Church) },
  };
}

/** The sender chooses among the groups that the form offers them; other groups stay as they are. */
function groupsAfter(call: Call, stored: number[], sent: number[] | null | undefined): number[] {
  if (!sent) return stored;
  const offered = new Set(groupList(call).map((group) => group.Key));
  return [...stored.filter((id) => !offered.has(id)), ...sent.filter((id) => offered.has(id))];
}
