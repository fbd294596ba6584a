import type { DestroyRef } from '@angular/core';
import { inject } from '@angular/core';
import { appInjector } from '@app/core/base/app-injector';
import { Actions } from '@app/core/constants/actions';
import { KeyValue } from '@app/core/data/key-value';
import { BulkOperationType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ManageFollowUpModalService } from '@app/follow-up';
import {
  type AddRemoveToGroupsDialogData,
  bulkDialogs,
  type CopyMoveDialogData,
  GroupsOperationType,
  MemberService,
  type MembersGridVm,
} from '@app/people';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { RowMenuEntry } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { FamilyVm } from './people-records';

const peopleOf = (family: FamilyVm) => [...(family.FamilyMembersList ?? []), family.PrimaryMemberViewModel];

const selectionOf = (family: FamilyVm) => ({
  SelectAll: false,
  SelectedOrExcludedIds: peopleOf(family).map(({ MemberId }) => MemberId),
});

/** What a family's row menu does with all of its people. */
export class FamilyManager {
  private readonly members = inject(MemberService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);
  private readonly rights = inject(PermissionService).holders;
  private readonly requests: ScreenRequests;
  private membersGridVm?: MembersGridVm | null;

  constructor(
    screen: DestroyRef,
    private readonly reload: () => void,
  ) {
    this.requests = new ScreenRequests(screen);
  }

  loadSetUp(): void {
    this.requests.load(this.members.initMembersGrid(), (setUp) => (this.membersGridVm = setUp));
  }

  menuOf(family: FamilyVm): RowMenuEntry[] {
    const { members, followUp, groups } = this.rights;
    if (!members.archive && !members.delete && !followUp.add) return [];
    const setUp = this.membersGridVm;
    const entries: [isOffered: unknown, textKey: string, run: () => void, isDanger?: true][] = [
      [followUp.add, 'member.addFollowUp', () => this.openFollowUp(family)],
      [
        groups.addMembers && setUp?.HasGroups,
        'member.addMembersToGroupPopupTitle',
        () => this.addRemoveFromGroups(GroupsOperationType.AddToGroups, family),
      ],
      [
        groups.addMembers,
        'member.removeMembersfromGroup',
        () => this.addRemoveFromGroups(GroupsOperationType.RemoveFromGroups, family),
      ],
      [
        members.read && setUp?.ChurchServicesTreeForCopy?.length,
        'membersPage.copyToOtherService',
        () => this.openCopyPopup(family),
      ],
      [members.archive, 'archived.archive', () => this.openBulkArchivePopup(family)],
      [members.delete, 'membersPage.membersBulkDeleteLable', () => this.openBulkDeletePopup(family), true],
    ];
    return entries.filter(([isOffered]) => isOffered).map(([, textKey, run, isDanger]) => ({ textKey, run, isDanger }));
  }

  private openFollowUp(family: FamilyVm): void {
    const members = peopleOf(family).map(({ MemberId, MemberName }) => new KeyValue(String(MemberId), MemberName));
    void appInjector.get(ManageFollowUpModalService).openDialog({ url: '', members });
  }

  private addRemoveFromGroups(operationType: GroupsOperationType, family: FamilyVm): void {
    const data: AddRemoveToGroupsDialogData = {
      operationType,
      countOfFilterMembers: peopleOf(family).length,
      service: (groupIds) => {
        const chosen = { groupsIds: groupIds.join(','), manageOptions: operationType };
        return this.send(family, BulkOperationType.AddOrRemoveToGroups, JSON.stringify({ data: chosen }));
      },
    };
    void this.dialogs.openWhenLoaded(bulkDialogs.groups(), data, 'md');
  }

  private openCopyPopup(family: FamilyVm): void {
    const data: CopyMoveDialogData = {
      membersGridVm: this.membersGridVm!,
      countOfFilterMembers: peopleOf(family).length,
      isCopyToOtherService: true,
      usedFilter: null,
      filter: selectionOf(family),
      actionsServiceUrl: Actions.Core.Member.listMemberUrl,
    };
    void this.dialogs.openWhenLoaded(bulkDialogs.copyOrMove(), data, 'md');
  }

  private openBulkArchivePopup(family: FamilyVm): void {
    const msg = this.question('archived.confirmBulkArchiveMembers', family);
    const archive = () => this.send(family, BulkOperationType.Archive);
    this.requests.confirmAndSave({ msg, actionKey: 'archived.archive' }, archive, this.reload);
  }

  private openBulkDeletePopup(family: FamilyVm): void {
    const msg = `<strong>${this.question('member.confirmBulkDeleteMembers', family)}</strong>`;
    this.requests.confirmAndSave({ msg }, () => this.send(family, BulkOperationType.Delete), this.reload);
  }

  private question(key: string, family: FamilyVm): string {
    return this.translate.instantHtml(key, { count: peopleOf(family).length, total: '' });
  }

  private send(family: FamilyVm, OperationType: BulkOperationType, ExtraInfo: string | null = null) {
    return this.members.listMembers({ ...selectionOf(family), OperationType, ExtraInfo });
  }
}
