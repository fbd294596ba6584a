/*
 * Holds the form and the state of the role dialog, while its manager does the loading and saving
 * and writes the results back into model and form. The address has to arrive through setUrl before
 * ngOnInit, which reads the mode and the id from it. From then on model.roleDto is the working
 * copy: the permission rules change it in place, and the form's name and security switch are
 * merged into it on saving.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, OnInit, ViewChild } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { RoleType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { ConstructRoleComponent } from './construct-role.component';
import { ManageRoleDirectoryComponent } from './manage-role-directory.component';
import { ManageUserRoleManager } from './manage-user-role.manager';
import { peopleConstruct, permissionsChanged } from './permission-rules';
import { RoleFieldsComponent } from './role-fields.component';
import type { RoleDto, RoleMemberFieldDto } from './role-records';

/** Creates, copies, shows, edits and deletes a role. */
@Component({
  selector: 'pn-manage-user-roles',
  imports: [
    ConstructRoleComponent,
    IconComponent,
    ManageRoleDirectoryComponent,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    RoleFieldsComponent,
    ScrollToInvalidControlDirective,
    SelectComponent,
    SlideToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-user-roles.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageUserRolesComponent implements ModalPage, OnInit {
  private readonly url = inject(UrlUtility);
  /**
   * Must be declared before model, whose initialiser already translates the names of the role
   * types.
   */
  private readonly translate = inject(TranslateService);

  /**
   * The defaults describe a new role. roleTypes lists what a user may choose; a stored role of
   * another type, such as a system role, makes the manager hide the choice.
   */
  readonly model = {
    currentUrl: '',
    isNew: true,
    isView: false,
    hideAddEditBtn: false,
    roleDto: null as RoleDto | null,
    roleTypes: [
      { Key: RoleType.CustomRole, Value: this.translate.instant('usersRoles.account') },
      { Key: RoleType.GroupLeader, Value: this.translate.instant('usersRoles.groupLeader') },
    ],
    isRoleTypeVisible: true,
    isMemberAccessRole: false,
    directoryFields: [] as RoleMemberFieldDto[],
    isRoleNameExist: false,
  };
  readonly form = inject(NonNullableFormBuilder).group({
    name: ['', Validators.requiredValidators],
    enableCustomFieldsSecurity: false,
    roleType: RoleType.CustomRole as RoleType,
  });

  /**
   * Created in a field initialiser because the manager's own fields call inject, which works only
   * within an injection context.
   */
  protected readonly manager = new ManageUserRoleManager(this, inject(DestroyRef));
  /**
   * A template reaches only members of its class, so the imported rule functions are made fields.
   */
  protected readonly permissionsChanged = permissionsChanged;
  protected readonly peopleConstruct = peopleConstruct;
  /**
   * Undefined until the view has been rendered, hence the optional access when it is focused.
   */
  @ViewChild('nameBox') private readonly nameBox?: ElementRef<HTMLInputElement>;
  private readonly modals = inject(PnModalService);

  closeDialog(): void {}

  /**
   * Only the path decides the mode, so a word in the query can't. "Edit" wins over "Details", and
   * a path with neither means new: "Edit/5" edits, "Details/5" shows, "Create/5" is new with an
   * id, which ngOnInit treats as a copy. The match is case-sensitive. The button flag is read from
   * the full address, since the path has lost its query.
   */
  setUrl(url: string): void {
    const [path] = url.split('?');
    const isEdit = path.includes('Edit');
    this.model.currentUrl = path;
    this.model.isView = !isEdit && path.includes('Details');
    this.model.isNew = !isEdit && !this.model.isView;
    this.model.hideAddEditBtn = this.url.getParameterByName('hideActionBtns', url) === 'true';
  }

  ngOnInit(): void {
    const { model, form } = this;
    const id = this.url.getIdInQueryString(model.currentUrl);
    // A new role without an id starts from the blank matrix of the preselected type, CustomRole.
    if (model.isNew && !id) return this.manager.getRoleDetails(form.controls.roleType.value);
    // The type can be chosen for a blank role only, as another choice brings another matrix. A
    // copied or stored role keeps the type it came with.
    form.controls.roleType.disable();
    if (model.isView) form.controls.name.disable();
    // isNew serves as isCopy here: with an id present, a new role can only be a copy.
    this.manager.getRoleDetailsById(id, model.isNew);
  }

  /** Save lies far below the name, so the name comes into sight. */
  showNameTaken(isTaken: boolean): void {
    // Also called with false, which takes an earlier mark away.
    this.model.isRoleNameExist = isTaken;
    if (isTaken) this.nameBox?.nativeElement.focus();
  }

  editRole({ Id }: RoleDto): void {
    this.modals.openModal(`${Actions.Account.UsersRoles.editUserRoleUrl}/${Id}`);
  }
}
