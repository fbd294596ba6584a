import { inject, Injectable } from '@angular/core';
import { filter, map, type Observable } from 'rxjs';
import { Paths } from '@app/core/constants/fields';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import type { LinkMemberDialogData } from '@app/people';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { CONTRIBUTION_CONTROLLER, ContributionsService } from '../contributions.service';
import type { ContributionMemberDto } from '../records/contribution';

/** The person that a giving now belongs to: id, name and, as `Description`, the photo. */
export type LinkedGiver = KeyValue<number, string>;

/** Shows a row as linked to a person or a contact, whom the photo's path tells apart. */
export function showGiver(row: { MemberName: string }, { Key, Value, Description: PhotoPath }: LinkedGiver): void {
  Object.assign(row, { MemberId: Key, MemberName: Value, PhotoPath, IsContact: (PhotoPath ?? '').indexOf(Paths.guest) > 0 });
}

type Id = number | null | undefined;

/** Turns the guest behind a gift or a recurring giving into a person or a contact, or links the giving to somebody. */
@Injectable({ providedIn: 'root' })
export class ConvertGuestToMemberService {
  private readonly service = inject(ContributionsService);
  private readonly permissions = inject(PermissionService);
  private readonly dialogs = inject(DialogUtilityService);

  isAddPersonVisible(memberId: Id, name: string | null | undefined): boolean {
    return this.permissions.holders.members.add && !memberId && !!name?.trim();
  }

  isAddContactVisible(memberId: Id, name: string | null | undefined): boolean {
    return this.permissions.holders.contacts.add && !memberId && !!name?.trim();
  }

  isLinkPersonVisible(memberId: Id): boolean {
    return this.permissions.holders.members.read && !memberId;
  }

  /** Gives the new person's id, and nothing when the service refuses. */
  convertToMember(recurringId: Id, contributionId: Id): Observable<number> {
    return newId(this.service.addContributionMember(giving(recurringId, contributionId)));
  }

  /** Gives the new contact's id, and nothing when the service refuses. */
  convertToContact(recurringId: Id, contributionId: Id): Observable<number> {
    return newId(this.service.addContributionContact(giving(recurringId, contributionId)));
  }

  /** Either conversion, for a row that is to show its new giver. */
  addGuest(kind: 'person' | 'contact', recurringId: Id, contributionId: Id, name: string): Observable<LinkedGiver> {
    const IsContact = kind === 'contact';
    const Description = IsContact ? Paths.guestPhoto : Paths.DefaultPhoto;
    const added = this[IsContact ? 'convertToContact' : 'convertToMember'](recurringId, contributionId);
    return added.pipe(map((Key) => ({ Key, Value: name, Description })));
  }

  linkContributionToMember(recurringId: Id, contributionId: Id, memberId: number) {
    return this.service.linkContributionToMember({ ...giving(recurringId, contributionId), MemberId: memberId });
  }

  async openlinkWithMemberModal(recurringId: Id, contributionId: Id, linked: (giver: LinkedGiver) => void): Promise<void> {
    const { LinkMemberWithUserEntryComponent } = await import('@app/people/screens');
    const data: LinkMemberDialogData = {
      titleMsgKey: 'linkMembers.connectWithMembers',
      actionMsgKey: 'linkMembers.link',
      listAllMembersUrl: `${CONTRIBUTION_CONTROLLER}/ListMembersForContributions`,
      // Tells namesakes apart.
      textField: 'MemberDisplayName',
      valueField: 'MemberId',
      service: (memberId) => this.linkContributionToMember(recurringId, contributionId, memberId),
    };
    this.dialogs
      .openDialog(LinkMemberWithUserEntryComponent, data, 'md')
      .afterClosed()
      .subscribe(
        (answer?: JsonActionResult<LinkedGiver>) => answer?.ResultData && isAccepted(answer) && linked(answer.ResultData),
      );
  }
}

/** A payment of a recurring giving stands for the whole giving. */
function giving(recurringId: Id, contributionId: Id): ContributionMemberDto {
  return recurringId && recurringId > 0
    ? { Id: recurringId, IsRecurringGiving: true }
    : { Id: contributionId ?? 0, IsRecurringGiving: false };
}

function newId(request: Observable<JsonActionResult<number>>): Observable<number> {
  return request.pipe(
    filter((answer) => isAccepted(answer)),
    map((answer) => answer.ResultData),
  );
}
