import { inject, Injectable } from '@angular/core';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';

@Injectable({ providedIn: 'root' })
export class ElectionMemberDetailsService {
  private readonly dialogs = inject(DialogUtilityService);

  /** The dialog brings the person form's address block, so its files come only when it is asked for. */
  async openModal(memberId: number): Promise<void> {
    const { ElectionMemberDetailsComponent } = await import('./election-member-details.component');
    this.dialogs.openDialogInsideZone(ElectionMemberDetailsComponent, memberId, 'md', '', true);
  }
}
