/*
 * Shows, edits, adds or deletes one role assignment of a user. `RoleChoice` holds the form for
 * ministry, role and groups, while this component turns its value into a request. Each successful
 * change ends in `changed`, which hands the user's new set of roles to the parent and to the modal
 * hub. The parent replaces its details with that set, so this form keeps no copy of its own.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  type TemplateRef,
} from '@angular/core';
import { Validators } from '@angular/forms';
import type { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize, switchMap } from 'rxjs';
import type { KeyValue } from '@app/core/data/key-value';
import { RoleType } from '@app/core/enums/enums';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { RoleTypeComponent } from '../roles/role-type.component';
import { ownRole } from './own-role';
import { RoleChoice } from './role-choice';
import { RoleChoiceComponent } from './role-choice.component';
import type { UserRoleDto, UserRolesDetailsVm } from './user-records';
import { UsersService } from './users.service';

/** A user's role in one ministry: shown, changed, or, without `role`, added. */
@Component({
  selector: 'pn-manage-roles-form',
  imports: [ConfirmTemplateComponent, IconComponent, RoleChoiceComponent, RoleTypeComponent, TranslatePipe],
  templateUrl: './manage-roles-form.component.html',
  styles: `
    :host {
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--corner-m);
    }

    small {
      display: block;
      color: var(--text-soft);
    }
  `,
  host: { role: 'group', '[attr.aria-label]': 'role?.ServiceName' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageRolesFormComponent implements OnInit {
  @Input() role?: UserRoleDto;
  @Input() userId = 0;
  @Input() isLastRole = false;
  @Output() readonly closeDialog = new EventEmitter<void>();
  @Output() readonly showNewRoleSection = new EventEmitter<boolean>();
  @Output() readonly rolesupdated = new EventEmitter<UserRolesDetailsVm>();

  protected editMode = false;
  protected lastRoleDialog?: MatDialogRef<unknown>;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly choice = new RoleChoice(this.requests);
  private readonly service = inject(UsersService);
  private readonly dialogs = inject(DialogService);
  private readonly hub = inject(ModalCommunication);

  /**
   * Angular sets this again whenever the parent's list changes, so ministries that arrive after
   * the form is shown still reach the choice.
   */
  @Input() set services(services: KeyValue<number, string>[]) {
    this.choice.services = services;
  }

  protected get groupNames(): string {
    return this.role?.Groups?.map(({ Value }) => Value).join(', ') ?? '';
  }

  /**
   * Inputs aren't set yet during field initialisation, so the user id is handed on here, once; a
   * later change of `userId` wouldn't reach the choice.
   */
  ngOnInit(): void {
    const { ServiceId } = this.choice.form.controls;
    this.choice.userId = this.userId;
    ServiceId.setValidators(Validators.required);
    // Setting validators doesn't check the present value, so without this call an empty ministry
    // would still count as valid.
    ServiceId.updateValueAndValidity();
  }

  protected edit(role: UserRoleDto): void {
    this.editMode = true;
    this.choice.show(role.ServiceId, role.SecurityRoleId, role.Groups);
  }

  /**
   * Serves both uses: it ends editing of an existing role, and its false tells the parent to take
   * the form for a new one away.
   */
  protected cancel(): void {
    this.editMode = false;
    this.showNewRoleSection.emit(false);
  }

  protected save(): void {
    if (!this.choice.validate()) return;
    const { ServiceId, ...chosen } = this.choice.value;
    const change = {
      ...chosen,
      ServiceId: ServiceId!,
      UserId: this.userId,
      SecurityUserRoleId: this.role?.SecurityUserRoleId ?? 0,
    };
    // An existing role is read afresh just before saving, so that `ownRole` gets the stored state
    // along with the shown and the chosen one. If the role is no longer among the stored ones, the
    // chosen values take that place. This branch alone may rely on `this.role`.
    const update = this.service.getUserRolesDetails(this.userId).pipe(
      switchMap((stored) => {
        const now = stored?.UserRoles?.find((one) => one.SecurityUserRoleId === change.SecurityUserRoleId);
        return this.service.addUpdateUserRole({ ...change, ...ownRole(this.role!, chosen, now ?? chosen) });
      }),
    );
    this.requests.save(this.role ? update : this.service.addUpdateUserRole(change), ({ ResultData }) => {
      this.changed(ResultData);
      // Without result data the form stays open, so the input isn't lost.
      if (ResultData) this.cancel();
    });
  }

  /**
   * Three cases: the last role, unless it is member access, opens a question of its own that ends
   * in `deleteLastRole`. A last member access role gets the confirmation for deleting the user,
   * and any other role the plain one.
   */
  protected delete(role: UserRoleDto, lastRoleQuestion: TemplateRef<unknown>): void {
    if (this.isLastRole && role.RoleType !== RoleType.MemberAccessRole) {
      this.lastRoleDialog = this.dialogs.openTemplate(lastRoleQuestion, 'md');
      return;
    }
    const msgKey = this.isLastRole ? 'usersRoles.deleteUserConfirmMsg' : 'usersRoles.deleteRoleConfirmMsg';
    this.requests.confirmAndSave(
      { msgKey },
      () => this.service.deleteUserRole(role),
      ({ ResultData }) => this.changed(ResultData),
    );
  }

  protected deleteLastRole(keepsMemberAccess: boolean): void {
    const role = { ...this.role!, ...(keepsMemberAccess && { ConvertToMemberRole: true }) };
    // `finalize` also runs when the request fails, so the question closes either way.
    const request = this.service.deleteUserRole(role).pipe(finalize(() => this.lastRoleDialog?.close()));
    this.requests.save(request, ({ ResultData }) => this.changed(ResultData));
  }

  /**
   * Null details mean there is nothing new to show, so nobody is told. With an empty set the
   * parent is also asked to close, and the hub still receives an empty array.
   */
  private changed(details: UserRolesDetailsVm | null): void {
    if (!details) return;
    this.rolesupdated.emit(details);
    if (!details.UserRoles?.length) this.closeDialog.emit();
    this.hub.announceUsersChanged(details.UserRoles ?? []);
  }
}
