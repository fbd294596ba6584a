import { Security } from '../constants/security';

const { Constructs, Permissions: P } = Security;

/** What grants a flag: any of these permissions, on the holder's own construct unless another is named. */
export type Grant = string | { construct: string; permission: string };

export interface HolderDefinition {
  construct: string;
  flags: Record<string, readonly Grant[]>;
}

/** The flags that every construct has. */
const basic = { read: [P.Read], add: [P.Add], edit: [P.Edit], delete: [P.Delete] };

function holder<Flags extends Record<string, readonly Grant[]>>(construct: string, flags: Flags) {
  return { construct, flags: { ...basic, ...flags } };
}

/** Every construct that screens ask about, under the name that they use, with its flags. */
export const permissionTable = {
  groups: holder(Constructs.Groups, { addMembers: [P.Add, P.Edit, { construct: Constructs.Members, permission: P.Edit }] }),
  followUp: holder(Constructs.FollowUp, {
    readMine: [P.readMine],
    readCreatedByMe: [P.readCreatedByMe],
    editActions: [P.editActions],
    canReadWithAnyLevel: [P.Read, P.readMine, P.readCreatedByMe],
  }),
  memberNotes: holder(Constructs.MemberNotes, {}),
  forms: holder(Constructs.Forms, {}),
  account: holder(Constructs.Account, {}),
  myProfile: holder(Constructs.MyProfile, {}),
  contributions: holder(Constructs.Contributions, { onlineGiving: [P.OnlineGiving], envelopes: [P.Envelopes] }),
  memberAccess: holder(Constructs.MemberAccess, { accept: [P.Accept], reject: [P.Reject], link: [P.Link] }),
  confessions: holder(Constructs.Confessions, {}),
  confessionsNotes: holder(Constructs.ConfessionsNotes, {}),
  spritualExercises: holder(Constructs.SpritualExercises, {}),
  waitingList: holder(Constructs.WaitingList, {}),
  members: holder(Constructs.Members, {
    export: [P.Export],
    email: [P.Email],
    sms: [P.SMS],
    archive: [P.Archive],
    notification: [P.Notification],
    reports: [P.Reports],
    advancedSearch: [P.AdvancedSearch],
    communicateWzParents: [P.communicateWzParents],
    communicateWzChildren: [P.communicateWzChildren],
  }),
  scheduleDates: holder(Constructs.ScheduleDates, {
    cancelBooking: [P.cancelBooking],
    checkIn: [P.CheckIn],
    booking: [P.Booking],
    viewAttendance: [P.ViewAttendance],
    reports: [P.Reports],
    volunteers: [P.volunteers],
  }),
  accountOwner: holder(Constructs.AccountOwner, {}),
  ministries: holder(Constructs.Ministry, { addMembers: [P.AddMembers], removeMembers: [P.RemoveMembers] }),
  posts: holder(Constructs.Posts, {}),
  elections: holder(Constructs.Election, { refuse: [P.Refuse] }),
  contacts: holder(Constructs.contacts, {}),
} satisfies Record<string, HolderDefinition>;

export type PermissionName = keyof typeof permissionTable;

/** The user's rights on one construct, each true or false. */
export type PermissionFlags<Name extends PermissionName> = Readonly<
  Record<keyof (typeof permissionTable)[Name]['flags'], boolean>
>;

/** The rights on all constructs. They follow the signed-in user, also on a screen that is already open. */
export type PermissionHolders = { readonly [Name in PermissionName]: PermissionFlags<Name> };
