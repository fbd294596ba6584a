/*
 * Loads one user's roles and shows a form for each, plus an extra form while a role is being
 * added. `model` is the only state: the forms report a changed set of roles, which replaces
 * `details` as a whole, and the template redraws from it. The user id has to be set from the
 * address before `ngOnInit` asks for the roles.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ManageRolesFormComponent } from './manage-roles-form.component';
import type { UserRolesDetailsVm } from './user-records';
import { UsersService } from './users.service';

/** One user's roles in all ministries. */
@Component({
  selector: 'pn-manage-roles',
  imports: [IconComponent, ManageRolesFormComponent, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <ng-container ngProjectAs="[title]">{{ 'usersPage.roles' | translate }}</ng-container>
    <div content class="d-flex flex-column gap-3">
      @if (model.details; as details) {
        @for (role of details.UserRoles; track role) {
          <pn-manage-roles-form
            [role]="role"
            [userId]="model.userId"
            [isLastRole]="$count === 1"
            (rolesupdated)="model.details = $event"
            (closeDialog)="closeDialog()"
          />
        }
        @if (model.showNewRoleSection) {
          <pn-manage-roles-form
            [userId]="model.userId"
            [services]="model.services"
            (rolesupdated)="model.details = $event"
            (showNewRoleSection)="model.showNewRoleSection = $event"
          />
        } @else if (details.CanAddNewUserRole) {
          <button type="button" class="btn btn-outline-primary align-self-start" (click)="addRole()">
            <pn-icon icon="plus-circle" />{{ 'usersRoles.addNewRole' | translate }}
          </button>
        } @else if (!details.UserRoles?.length) {
          <p class="m-0">{{ 'usersPage.cannotEditRoles' | translate }}</p>
        }
      }
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageRolesComponent implements ModalPage, OnInit {
  /**
   * The template tracks roles by object, so a new `details` with new role objects rebuilds the
   * role forms and ends any editing in them.
   */
  readonly model = {
    userId: 0,
    details: null as UserRolesDetailsVm | null,
    services: [] as KeyValue<number, string>[],
    showNewRoleSection: false,
  };
  private readonly service = inject(UsersService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  closeDialog(): void {}

  /**
   * The id arrives as text, so "42" becomes 42; if this ran after `ngOnInit`, the roles of user 0
   * would be requested.
   */
  setUrl(id: string): void {
    this.model.userId = Number(id);
  }

  ngOnInit(): void {
    this.requests.load(this.service.getUserRolesDetails(this.model.userId), (details) => (this.model.details = details));
  }

  /**
   * The form appears at once and its ministries follow when the answer is in. A null answer
   * becomes an empty list, as the form expects an array.
   */
  protected addRole(): void {
    const { model } = this;
    model.showNewRoleSection = true;
    this.requests.ask(
      this.service.getAvailableServicesForUserByUserId(model.userId),
      (services) => (model.services = services ?? []),
    );
  }
}
