import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { MemberFields } from '@app/core/constants/fields';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { ArchiveOption, ServiceType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { MemberRequestsService } from '@app/member';
import { MemberDashboardService, type MemberDashboardVm, type MemberModel } from '@app/people';
import type { ConfirmDialogConfig } from '@app/shared/dialogs/dialog.service';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type ActionName, type OfferedActions, offeredActions } from './offered-actions';

interface Action {
  textKey: string;
  isDanger?: boolean;
  run(): void;
}

const { Users } = Actions.Account;
const ARCHIVE = { msgKey: 'archived.confirmArchiveMember', actionKey: 'archived.archive' };
const RESTORE = { msgKey: 'archived.confirmRestoreMember', actionKey: 'archived.restore', actionClass: 'btn-primary' };

/** What can be done with the person and the account: a bar of buttons, and on phones one menu in the title bar. */
@Component({
  selector: 'pn-dashboard-actions',
  imports: [IconComponent, MatMenuModule, MobileActionDirective, TranslatePipe],
  templateUrl: './dashboard-actions.component.html',
  host: { class: 'd-flex align-items-center gap-2' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DashboardActionsComponent {
  @Input({ required: true }) record!: MemberDashboardVm;
  /** After an action with which the dashboard closes. */
  @Output() readonly finished = new EventEmitter<void>();

  /** In the order of the phone's menu. */
  protected readonly actions: Record<ActionName, Action> = {
    edit: { textKey: 'common.Edit', run: () => void this.editMember() },
    editRoles: { textKey: 'usersPage.editRoles', run: () => this.openAccountDialog('ManageRoles') },
    editAccount: { textKey: 'usersPage.editAccount', run: () => this.openAccountDialog(Users.editUserUrl) },
    createAccount: { textKey: 'usersPage.createAccount', run: () => this.createAccount() },
    archive: { textKey: 'archived.archive', run: () => this.toggleArchiveMember(ARCHIVE, ArchiveOption.Archive) },
    restoreArchived: { textKey: 'archived.restore', run: () => this.toggleArchiveMember(RESTORE, ArchiveOption.Restore) },
    restoreDeleted: { textKey: 'archived.restore', run: () => this.restoreMember() },
    accept: {
      textKey: 'memberRequests.accept',
      run: () =>
        this.memberRequests.confirmAcceptRequest(
          this.member.Id,
          this.member.FullName,
          this.closeWith(ChangeAction.Add),
          this.close,
        ),
    },
    acceptToMinistry: {
      textKey: 'memberRequests.acceptToMinistry',
      run: () => void this.memberRequests.acceptToMinistry(this.member.Id, this.closeWith(ChangeAction.Add)),
    },
    decline: {
      textKey: 'memberRequests.decline',
      run: () =>
        this.memberRequests.declineRequest(this.member.Id, this.member.FullName, this.closeWith(ChangeAction.Delete), this.close),
    },
    removeAccount: { textKey: 'usersPage.removeAccount', isDanger: true, run: () => this.removeAccount() },
    remove: { textKey: 'membersPage.removeMember', isDanger: true, run: () => this.removeMember() },
    delete: { textKey: 'membersPage.deleteMember', isDanger: true, run: () => this.deleteMember() },
  };
  protected readonly allActions = Object.keys(this.actions) as ActionName[];
  protected readonly accountActions: ActionName[] = ['editRoles', 'editAccount', 'removeAccount', 'createAccount'];
  protected readonly acceptActions: ActionName[] = ['accept', 'acceptToMinistry'];

  private readonly globals = inject(Globals);
  private readonly settings = this.globals.currentUserSettingsVm!;
  protected readonly place = { isChurch: this.settings.CurrentChurchServiceType === ServiceType.Church };
  private readonly rights = inject(PermissionService).holders;
  private readonly memberSecurity = inject(MemberSecurityService);
  private readonly service = inject(MemberDashboardService);
  private readonly accounts = inject(AccountService);
  private readonly memberRequests = inject(MemberRequestsService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly modals = inject(PnModalService);
  private readonly navigation = inject(PnNavigation);
  private readonly hub = inject(ModalCommunication);
  private readonly translate = inject(TranslateService);

  constructor() {
    // An account goes with its last role.
    this.requests.listen(this.hub.usersChangedAnnounced$, (roles) => {
      if (Array.isArray(roles) && !roles.length) this.accountRemoved();
    });
  }

  protected get member(): MemberModel {
    return this.record.Model;
  }

  protected get offered(): OfferedActions {
    const { memberAccess, myProfileFieldsPermissionsViewModel: ofProfile } = this.globals;
    const asMember = memberAccess
      ? {
          mayEdit: this.memberSecurity.canManageField(MemberFields.FamilyMember),
          mayDelete: ofProfile?.IsDeleteMemberAllowed,
          mayArchive: ofProfile?.IsArchiveMemberAllowed,
        }
      : undefined;
    const { rights, settings } = this;
    return offeredActions(this.record, {
      rights,
      settings,
      asMember,
      canAcceptToMinistry: this.memberRequests.canAcceptToMinistry,
    });
  }

  /** Staff who may not edit people change their own record as members do: on the profile page, by its rules. */
  private async editMember(): Promise<void> {
    const isAllowedHere = this.globals.memberAccess || this.rights.members.edit;
    if (isAllowedHere || (await this.navigation.navigate(Actions.MemberAccess.profile)))
      this.modals.openModal(`${Actions.Core.Member.editPageUrl}/${this.member.Id}`);
  }

  private toggleArchiveMember(question: ConfirmDialogConfig, Option: ArchiveOption): void {
    this.changeAndClose(question, () => this.service.toggleArchiveMember({ Id: this.member.Id, Option }), ChangeAction.Add);
  }

  private restoreMember(): void {
    this.requests.confirmAndSave(
      RESTORE,
      () => this.service.restoreDeletedMember(this.member.Id),
      this.closeWith(ChangeAction.Restore),
    );
  }

  private deleteMember(): void {
    const question = { msgKey: 'member.confirmDeleteMember' };
    this.changeAndClose(question, () => this.service.deleteMember(this.member.Id), ChangeAction.Delete);
  }

  private removeMember(): void {
    const key = this.settings.HasChildren ? 'member.confirmRemoveMemberForHierarchical' : 'member.confirmRemoveMember';
    const question = {
      msg: this.translate.instant(key, this.place),
      actionText: this.translate.instant('membersPage.removeMember', this.place),
    };
    this.changeAndClose(question, () => this.service.removeMember(this.member.Id), ChangeAction.Delete);
  }

  private createAccount(): void {
    this.modals.openModal(
      `${Users.newUserUrl}?${QueryStrings.memberId}=${this.member.Id}&${QueryStrings.includeMemberRole}=true`,
    );
  }

  /** The dashboard stays open beneath it. */
  private openAccountDialog(path: string): void {
    if (this.member.MemberShipId) this.modals.openModal(`${path}/${this.member.MemberShipId}`, false);
  }

  private removeAccount(): void {
    if (!this.member.IsUser) return;
    const removal = {
      SelectedOrExcludedIds: [this.member.Id],
      SelectAll: false,
      IncludeSubServices: true,
      ServiceId: this.settings.Menu.ChurchServiceId,
    };
    this.requests.confirmAndSave(
      { msgKey: 'usersPage.confirmRemoveAccount', actionKey: 'usersPage.removeAccount' },
      () => this.accounts.deleteUser(removal),
      () => this.accountRemoved(),
    );
  }

  private accountRemoved(): void {
    Object.assign(this.member, { IsUser: false, IsStaffUser: false, MemberShipId: 0 });
  }

  /** The dashboard closes after any answer; the lists hear only of what the service has done. */
  private changeAndClose(question: ConfirmDialogConfig, request: () => Observable<JsonActionResult>, action: ChangeAction): void {
    this.requests.confirmAndSave(question, request, this.closeWith(action), { notSaved: this.close });
  }

  private closeWith(action: ChangeAction): () => void {
    return () => {
      this.hub.announceMembersChanged({ action, result: null, memberId: this.member.Id, isQuickAdd: false });
      this.close();
    };
  }

  private readonly close = (): void => this.finished.emit();
}
