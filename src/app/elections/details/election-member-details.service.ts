import { inject, Injectable } from '@angular/core';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';

@Injectable({ providedIn: 'root' })
export class ElectionMemberDetailsService {
  private readonly dialogs = inject(DialogUtilityService);

  /** The dialog brings the person form's address block, so its files come only when it is asked for. */
  openModal(memberId: number): void {
    const loading = import('./election-member-details.component').then((file) => file.ElectionMemberDetailsComponent);
    void this.dialogs.openWhenLoaded(loading, memberId, 'md', '', true);
  }
}
