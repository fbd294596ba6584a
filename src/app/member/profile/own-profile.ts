import { inject, Injectable } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';

/** The way from any page of the member area to the editor of the person's own record. */
@Injectable({ providedIn: 'root' })
export class OwnProfile {
  private readonly globals = inject(Globals);
  private readonly rights = inject(PermissionService).holders.myProfile;
  private readonly modals = inject(PnModalService);

  get id(): number {
    return this.globals.currentUserSettingsVm?.CurrentMembeId ?? 0;
  }

  get canEdit(): boolean {
    return this.rights.edit || !!this.globals.myProfileFieldsPermissionsViewModel?.IsEditProfileAllowed;
  }

  edit(): void {
    void this.modals.openModal(`${Actions.Core.Member.editPageUrl}/${this.id}`);
  }
}
