/*
 * Carries a role from the server to the editor and back. A blank or stored role passes through
 * asShown, which applies the permission rules, and lands in the view's model; a deep copy of that
 * state is kept in opened. Saving an existing role reads it afresh, puts it through the same rules
 * and lays the user's own changes over it, with opened as the point of comparison. A new role is
 * created once its name is found to be free. Saving and deleting both end in changed.
 */
import { DestroyRef, inject } from '@angular/core';
import { EMPTY, map, type Subscription, switchMap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { BaseManager } from '@app/core/base/base-manager';
import { withOwnChanges } from '@app/core/base/own-changes';
import { objectDeepCopy } from '@app/core/base/values';
import { Security } from '@app/core/constants/security';
import { RoleType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { ManageUserRolesComponent } from './manage-user-roles.component';
import { assignPermissionOrder, permissionOf, permissionsChanged, prepareConstruct } from './permission-rules';
import { RoleService } from './role.service';
import type { RoleDto } from './role-records';

/** Loads, saves and deletes the role that the editor shows. */
export class ManageUserRoleManager extends BaseManager<ManageUserRolesComponent> {
  readonly requests: ScreenRequests;
  private readonly service = inject(RoleService);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private blankRequest?: Subscription;
  /**
   * The role as it stood when shown, after the rules. It has to stay untouched while the editor
   * changes model.roleDto, or the user's changes could no longer be told apart.
   */
  private opened?: RoleDto;

  constructor(view: ManageUserRolesComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
  }

  getRoleDetails(type: RoleType): void {
    // If the new matrix doesn't come, the choice names the one that stands there.
    const keepType = () => this.view.form.patchValue({ roleType: this.view.model.roleDto?.RoleType ?? type });
    // When the type is switched quickly, a late answer for the earlier type must not replace the
    // matrix of the later one.
    this.blankRequest?.unsubscribe();
    this.blankRequest = this.requests.ask(
      this.service.getRoleDetails(type),
      (role) => (role ? this.show(role) : keepType()),
      keepType,
    );
  }

  getRoleDetailsById(id: number, isCopy: boolean): void {
    const close = () => this.view.closeDialog();
    this.requests.loadRecord(this.service.getRoleDetailsById(id), (role) => (role ? this.showStored(role, isCopy) : close()));
  }

  addUpdateRole(): void {
    const { form, model } = this.view;
    const role = model.roleDto;
    if (!role || form.invalid) return;
    // The raw value includes disabled controls; form.value would leave out the name of a member
    // access role, whose name box is disabled.
    const { name, enableCustomFieldsSecurity } = form.getRawValue();
    Object.assign(role, { Name: name.trim(), EnableCustomFieldsSecurity: enableCustomFieldsSecurity });
    model.isRoleNameExist = false;
    // If the role is no longer found, the edited one is sent as it is. Otherwise the fresh record
    // is the base, so what others have saved in the meantime isn't overwritten by the state from
    // opening.
    const update = this.service.getRoleDetailsById(role.Id).pipe(
      map((stored) => (stored ? withOwnChanges(this.opened!, role, this.asShown(stored), ['Slug', 'FieldKey']) : role)),
      switchMap((sent) => this.service.updateRole(sent)),
    );
    this.requests.save(model.isNew ? this.create(role) : update, () => {
      // The profile permissions held in globals date from before this save, so they are dropped.
      if (role.RoleType === RoleType.MemberAccessRole) this.globals.myProfileFieldsPermissionsViewModel = null;
      this.changed();
    });
  }

  deleteRole({ Id }: RoleDto): void {
    this.requests.confirmAndSave(
      { msgKey: 'usersRoles.deleteRoleConfirmMsg' },
      () => this.service.deleteRole(Id),
      () => this.changed(),
    );
  }

  /**
   * A taken name ends the stream with EMPTY, so createRole isn't called and the view marks the
   * name. A free name clears that mark and goes on to createRole.
   */
  private create(role: RoleDto) {
    return this.service.isRoleNameExist(role.Name).pipe(
      switchMap((isTaken) => {
        this.view.showNameTaken(isTaken);
        return isTaken ? EMPTY : this.service.createRole(role);
      }),
    );
  }

  private changed(): void {
    this.view.closeDialog();
    appInjector.get(ModalCommunication).announceUserRolesChanged();
  }

  /**
   * Copying changes name and type first, because the lines below read them. A copied SystemRole
   * becomes a CustomRole, which is in roleTypes, so its type is visible; the same role opened for
   * editing keeps its type and the type stays hidden.
   */
  private showStored(role: RoleDto, isCopy: boolean): void {
    const { form, model } = this.view;
    if (isCopy) role.Name = '';
    if (isCopy && role.RoleType === RoleType.SystemRole) role.RoleType = RoleType.CustomRole;
    if (role.RoleType === RoleType.GroupLeader) {
      const add = permissionOf(
        role.Constructs.find(({ Slug }) => Slug === Security.Constructs.ScheduleDates),
        'add',
      );
      if (add) add.Name = this.translate.instant('usersRoles.addEditPermissionLbl');
    }
    model.isMemberAccessRole = role.RoleType === RoleType.MemberAccessRole;
    if (model.isMemberAccessRole) form.controls.name.disable();
    // The filter makes a new array of the same field objects, so edits in the directory reach the
    // role that is saved.
    model.directoryFields = role.MemberFields.filter((field) => !field.IsHiddenFromDirectory);
    model.isRoleTypeVisible = model.roleTypes.some(({ Key }) => Key === role.RoleType);
    form.setValue({ name: role.Name, enableCustomFieldsSecurity: role.EnableCustomFieldsSecurity, roleType: role.RoleType });
    this.show(role);
  }

  /** A member adds a field's value only while registering. */
  private fitToRegistration({ MemberFields }: RoleDto): void {
    for (const field of MemberFields) {
      // With custom registration the right stays and is renamed. Without it, the right is taken
      // out unless the field shows it in all cases. A field that has no such right keeps its list
      // as it is.
      const add = permissionOf(field, 'add');
      if (add && this.globals.isCustomRegistrationEnabled) add.Name = this.translate.instant('userAccessLogs.register');
      else if (!field.DisplayAddOptionInAllCases) field.Permissions = field.Permissions.filter((right) => right !== add);
    }
  }

  private show(role: RoleDto): void {
    this.view.model.roleDto = this.asShown(role);
    // Copied after asShown has changed the role in place. A copy taken earlier would make the
    // rules' own corrections look like changes by the user.
    this.opened = objectDeepCopy(role);
  }

  /** A box that a rule has emptied is stored empty, too; so the stored role goes through the same rules before it is sent back. */
  private asShown(role: RoleDto): RoleDto {
    if (role.RoleType === RoleType.MemberAccessRole) this.fitToRegistration(role);
    for (const construct of role.Constructs) {
      prepareConstruct(construct);
      permissionsChanged(role, construct);
    }
    // Field permissions get their rank but aren't sorted here, unlike those of constructs.
    for (const field of role.MemberFields) assignPermissionOrder(field.Permissions);
    return role;
  }
}
