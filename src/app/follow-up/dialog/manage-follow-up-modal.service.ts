import { inject, Injectable } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import type { MemberModel } from '@app/people';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import type { ManageFollowUpDialogData } from './manage-follow-up-dialog-data';

const { newFollowUpUrl, editFollowUpUrl, detailsFollowUpUrl } = Actions.Core.FollowUp;

/** Opens the follow-up dialog. What it changes is announced on `ModalCommunication`. */
@Injectable({ providedIn: 'root' })
export class ManageFollowUpModalService {
  private readonly dialogs = inject(DialogService);

  openDialog(data: ManageFollowUpDialogData): void {
    void this.dialogs.openFeatureDialog('followUp', data);
  }

  add(): void {
    this.openDialog({ url: newFollowUpUrl });
  }

  addFor({ Id, FullName, FamilyMembers }: MemberModel, options?: ManageFollowUpDialogData['options']): void {
    this.openDialog({
      url: `${newFollowUpUrl}/${Id}`,
      members: [{ Key: String(Id), Value: FullName }],
      familyMembers: FamilyMembers?.map(({ MemberId, Name }) => ({ Key: String(MemberId), Value: Name })),
      options,
    });
  }

  view(id: number): void {
    this.openDialog({ url: `${detailsFollowUpUrl}/${id}`, isViewMode: true });
  }

  edit(id: number): void {
    this.openDialog({ url: `${editFollowUpUrl}/${id}`, isEditMode: true });
  }
}
