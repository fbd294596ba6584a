import { Constants } from '@app/core/constants/constants';
import type { MemberNoteDto } from '@app/people/records/member-dashboard';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post } from '../framework/method';
import { personFields } from '../framework/person-fields';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { fullName } from './names';
import { people } from './records';
import { isInScope } from './scope';

const { Constructs, Permissions } = Constants.Security;

/** What staff wrote about a person; a private note is read by its author alone. */
export interface MemberNote extends Stored {
  ChurchServiceId: number;
  MemberId: number;
  Note: string;
  IsPrivate: boolean;
  CreatedById: number;
  LastModifiedOn: string;
}

export const notes = kind<MemberNote>('memberNote');
personFields(notes, { MemberId: 'remove', CreatedById: 'keep' });

const texts = {
  saved: { en: 'The note was saved.', ar: 'تم حفظ الملاحظة.' },
  deleted: { en: 'The note was deleted.', ar: 'تم حذف الملاحظة.' },
  empty: { en: 'The note is empty.', ar: 'الملاحظة فارغة.' },
  notFound: { en: 'This note was not found.', ar: 'لم يتم العثور على هذه الملاحظة.' },
} satisfies Record<string, Text>;

const sentNote = is.record({ Id: is.id, MemberId: is.id, Note: is.text(100_000), IsPrivate: is.flag });

/** The notes of the church service that the user may read: those about the people whom they see. */
export function memberNotes(call: Call): Readonly<MemberNote>[] {
  if (!call.may(Constructs.MemberNotes, Permissions.Read)) return [];
  return call
    .records(notes)
    .filter((note) => !note.IsPrivate || note.CreatedById === call.user.MemberId)
    .filter((note) => {
      const person = call.store.get(people, note.MemberId);
      return person !== undefined && isInScope(person, call.access!);
    });
}

export const noteMethods: Controller = {
  ListMembersNotes: get(may(Constructs.MemberNotes, Permissions.Read), (call) =>
    memberNotes(call)
      .filter((note) => note.MemberId === call.number('memberId'))
      .toReversed()
      .map((note) => shown(call, note)),
  ),

  GetMemberNote: get(may(Constructs.MemberNotes, Permissions.Read), (call) => shown(call, readable(call))),

  AddMemberNote: post(may(Constructs.MemberNotes, Permissions.Add), (call) => {
    const { MemberId, Note, IsPrivate } = call.read(sentNote);
    if (!Note) throw new Refusal(texts.empty);
    const note = call.store.add(notes, {
      ChurchServiceId: call.churchService.Id,
      MemberId: call.person(MemberId).Id,
      Note,
      IsPrivate,
      CreatedById: call.user.MemberId,
      LastModifiedOn: call.now.toISOString(),
    });
    return new Success(note.Id, { message: texts.saved });
  }),

  UpdateMemberNote: post(may(Constructs.MemberNotes, Permissions.Edit), (call) => {
    const { Id, Note, IsPrivate } = call.read(sentNote);
    const note = readable(call, Id);
    if (!Note) throw new Refusal(texts.empty);
    call.store.save(notes, {
      ...note,
      Note,
      // Only the writer decides who reads a note.
      IsPrivate: note.CreatedById === call.user.MemberId ? IsPrivate : note.IsPrivate,
      LastModifiedOn: call.now.toISOString(),
    });
    return new Success(note.Id, { message: texts.saved });
  }),

  DeleteMemberNote: post(may(Constructs.MemberNotes, Permissions.Delete), (call) => {
    call.store.remove(notes, readable(call).Id);
    return new Success(true, { message: texts.deleted });
  }),
};

function readable(call: Call, id = call.id): Readonly<MemberNote> {
  const note = memberNotes(call).find((one) => one.Id === id);
  if (!note) throw new Refusal(texts.notFound);
  return note;
}

function shown({ store, churchService, user }: Call, note: Readonly<MemberNote>): MemberNoteDto {
  const author = store.get(people, note.CreatedById);
  return {
    Id: note.Id,
    MemberId: note.MemberId,
    Note: note.Note,
    IsPrivate: note.IsPrivate,
    IsCurrentUserIsCreator: note.CreatedById === user.MemberId,
    ServantMemberId: author?.Id ?? 0,
    CreatedByNameFullName: author ? fullName(author.Name, churchService) : '',
    LastModifiedOn: note.LastModifiedOn,
    ChurchServiceName: churchService.Name,
  };
}
