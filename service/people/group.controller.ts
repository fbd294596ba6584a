import { Constants } from '@app/core/constants/constants';
import { AttachmentType, GroupPrivacy } from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import type { Group as SentGroup } from '@app/people/records/group';
import { servicesOf } from '../account/access';
import { roleAssignments } from '../account/records';
import { isGroupLeader } from '../events/scope';
import { keepsOut } from '../forms/availability';
import { forms } from '../forms/records';
import { HandledRefusal, NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { Controller, download, get, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { uploadedPath, uploadFile } from '../shared/attachments';
import { groupList } from './choice-lists';
import { leadersOf } from './group-leaders';
import { changePeople } from './list-changes';
import { fullName } from './names';
import { Group, groups, people } from './records';
import { currentPeople, isInScope } from './scope';

const { Constructs, Permissions } = Constants.Security;

/** A group as the editor loads and sends it. */
const sentGroup = is.record({
  Id: is.id,
  Name: is.text(),
  Description: is.longText,
  Privacy: is.oneOf(GroupPrivacy, GroupPrivacy.Users),
  IsVisibleOnMemberAccess: is.flag,
  GroupImage: is.orNull(is.record({ AttachmentId: is.id })),
  // Leaders are people of the group with a role in it, and are chosen there.
} satisfies is.FieldsOf<SentGroup, 'Leaders' | 'ResponsibleId' | 'ResponsibleName' | 'MembersCount'>);

const texts = {
  saved: { en: 'The group was saved.', ar: 'تم حفظ المجموعة.' },
  deleted: { en: 'The group was deleted.', ar: 'تم حذف المجموعة.' },
  keptOut: {
    en: 'The form "{form}" is for everybody but this group. Please disable it or change its settings first.',
    ar: 'الاستمارة "{form}" متاحة للجميع ما عدا هذه المجموعة. من فضلك عطّلها أو غيّر إعداداتها أولًا.',
  },
  notFound: { en: 'This group was not found.', ar: 'لم يتم العثور على هذه المجموعة.' },
  noName: { en: 'The group needs a name.', ar: 'يجب إدخال اسم للمجموعة.' },
  exists: { en: 'A group with this name already exists.', ar: 'توجد مجموعة بهذا الاسم بالفعل.' },
  twoGroups: { en: 'Please choose two different groups.', ar: 'من فضلك اختر مجموعتين مختلفتين.' },
  moved: { en: 'People moved: {count}.', ar: 'عدد الأشخاص الذين تم نقلهم: {count}.' },
  file: { en: 'Groups', ar: 'المجموعات' },
  name: { en: 'Group Name', ar: 'اسم المجموعة' },
  leaders: { en: 'Leaders', ar: 'الأمناء' },
  people: { en: 'People', ar: 'الأشخاص' },
  description: { en: 'Description', ar: 'الوصف' },
} satisfies Record<string, Text>;

export const groupController: Controller = {
  List: get(may(Constructs.Groups, Permissions.Read), (call) => ({
    DataSource: page(groupRows(call), call.read(is.listRequest)),
    ShowPrivacy: true,
  })),

  ExportGroup: download(may(Constructs.Groups, Permissions.Read), (call) => {
    const heading = [texts.name, texts.leaders, texts.people, texts.description].map((text) => call.say(text));
    const rows = groupRows(call).map(({ Name, Leaders, MembersCount, Description }) => [
      Name,
      Leaders.map((leader) => leader.Value).join(', '),
      MembersCount,
      Description,
    ]);
    return spreadsheet(call, texts.file, [heading, ...rows]);
  }),

  Edit: get(may(Constructs.Groups, Permissions.Edit), (call) => groupRow(call, ownGroup(call))),

  Create: post(may(Constructs.Groups, Permissions.Add), (call) => {
    const group = call.store.add(groups, {
      ...sentParts(call),
      ChurchServiceId: call.churchService.Id,
    });
    // Leaders see no groups but their own, so the one that they have made is theirs.
    const { assignment } = call.access!;
    if (isGroupLeader(call)) call.store.save(roleAssignments, { ...assignment, GroupIds: [...assignment.GroupIds, group.Id] });
    return new Success({ Key: group.Id, Value: group.Name }, { message: texts.saved });
  }),

  Update: post(may(Constructs.Groups, Permissions.Edit), (call) => {
    const stored = ownGroup(call, call.read(sentGroup).Id);
    call.store.save(groups, { ...stored, ...sentParts(call, stored) });
    return new Success({ Key: stored.Id, Value: stored.Name }, { message: texts.saved });
  }),

  Delete: get(may(Constructs.Groups, Permissions.Delete), (call) => {
    const { store } = call;
    const { Id } = ownGroup(call);
    const form = call.records(forms).find((one) => keepsOut(call, one, Id));
    if (form) throw new Refusal(texts.keptOut, { form: form.Name });
    store.remove(groups, Id);
    for (const person of store.all(people)) {
      if (person.GroupIds.includes(Id)) store.save(people, { ...person, GroupIds: person.GroupIds.filter((id) => id !== Id) });
    }
    for (const one of store.all(roleAssignments)) {
      if (one.GroupIds.includes(Id)) store.save(roleAssignments, { ...one, GroupIds: one.GroupIds.filter((id) => id !== Id) });
    }
    return new Success(true, { message: texts.deleted });
  }),

  GetGroupsList: get(signedIn, (call) => groupList(call)),
  ListGroupsByServiceId: get(signedIn, (call) => {
    const service = servicesOf(call.store, call.user).find((one) => one.Id === call.id);
    if (!service) throw new NotAllowed();
    return groupList(call, service.Id);
  }),

  /** Groups that still have a single leader keep that person as the choice. */
  ListGroupResponsibleMembers: get(may(Constructs.Groups, Permissions.Edit), (call) => {
    const person = call.findPerson(call.id);
    return person ? [{ Key: person.Id, Value: fullName(person.Name, call.churchService) }] : [];
  }),

  TransferMembersFromGroupToAnother: post(may(Constructs.Members, Permissions.Edit), (call) => {
    const { From, To } = call.read(is.record({ From: is.id, To: is.id }));
    const offered = groupList(call).map((group) => group.Key);
    if (From === To || !offered.includes(From) || !offered.includes(To)) throw new Refusal(texts.twoGroups);
    // Also those who are archived for now: the old group is often deleted next, and they would come back to none.
    const moving = call.store
      .all(people)
      .filter((person) => !person.IsDeleted && isInScope(person, call.access!) && person.GroupIds.includes(From));
    return changePeople(
      call,
      moving,
      'update',
      ({ GroupIds }) => ({ GroupIds: [...new Set([...GroupIds.filter((id) => id !== From), To])] }),
      texts.moved,
    );
  }),

  UploadImage: uploadFile(may(Constructs.Groups, Permissions.Add, Permissions.Edit)),
};

function groupRows(call: Call) {
  const text = plainText(call.read(is.listRequest).SearchText);
  return groupList(call)
    .map(({ Key }) => call.store.get(groups, Key)!)
    .filter((group) => plainText(group.Name).includes(text))
    .map((group) => groupRow(call, group));
}

function groupRow(call: Call, group: Readonly<Group>) {
  const { store, churchService, access } = call;
  const { ImagePath, ChurchServiceId: _, ...parts } = group;
  return {
    ...parts,
    GroupImage: ImagePath ? { Path: ImagePath, AttachmentType: AttachmentType.GroupImage } : null,
    Leaders: leadersOf(store, group.Id).map((person) => ({ Key: person.Id, Value: fullName(person.Name, churchService) })),
    ResponsibleId: null,
    ResponsibleName: '',
    MembersCount: currentPeople(store, access!).filter((person) => person.GroupIds.includes(group.Id)).length,
  };
}

/** A group leader reaches only the groups that they lead. */
function ownGroup(call: Call, id = call.id): Readonly<Group> {
  const group = call.record(groups, id, texts.notFound);
  if (!groupList(call).some((one) => one.Key === group.Id)) throw new Refusal(texts.notFound);
  return group;
}

function sentParts(call: Call, stored?: Readonly<Group>): Omit<Group, 'Id' | 'ChurchServiceId'> {
  const { Name: name, Description, Privacy, IsVisibleOnMemberAccess, GroupImage } = call.read(sentGroup);
  if (!name) throw new Refusal(texts.noName);
  const isTaken = call.store.find(
    groups,
    (one) =>
      one.ChurchServiceId === call.churchService.Id && one.Id !== stored?.Id && one.Name.toLowerCase() === name.toLowerCase(),
  );
  if (isTaken) throw new HandledRefusal(texts.exists);
  return {
    Name: name,
    Description,
    Privacy,
    IsVisibleOnMemberAccess,
    ImagePath: uploadedPath(call, GroupImage?.AttachmentId) ?? (GroupImage ? (stored?.ImagePath ?? '') : ''),
  };
}
