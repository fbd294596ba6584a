import { CdkDrag, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  Injector,
  input,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { TranslateService } from '@app/core/translate/translate.service';
import { MoveByKeysDirective, RowMove } from '@app/shared/directives/move-by-keys.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { SetupRoleDto, SetupRow } from '../records/volunteer-records';
import { ManageVolunteerRoleComponent } from './manage-volunteer-role.component';
import { rowAfter } from './setup-rows';

/** The roles of an event: their names, leaders, numbers and order. */
@Component({
  selector: 'pn-volunteer-roles-setup',
  imports: [CdkDrag, CdkDragHandle, CdkDropList, IconComponent, ManageVolunteerRoleComponent, MoveByKeysDirective, TranslatePipe],
  template: `
    <div cdkDropList (cdkDropListDropped)="move($event)">
      @for (role of setupRoleDto().Roles; track role) {
        @let name = role.Name || $index + 1;
        <div class="role" role="group" cdkDrag cdkDragLockAxis="y" cdkDragPreviewContainer="parent" [attr.aria-label]="name">
          <button
            type="button"
            class="icon-button handle d-none d-md-inline-flex"
            cdkDragHandle
            [attr.aria-label]="'common.labelled' | translate: { label: 'common.move' | translate, value: name }"
            (pnMoveByKeys)="move($event)"
          >
            <pn-icon icon="bars" />
          </button>
          <pn-manage-volunteer-role
            [role]="role"
            [leaders]="leaderChoices()"
            [canDeleted]="!$first"
            (deleted)="deleteRole($event)"
          />
        </div>
      }
    </div>
    <button type="button" class="btn btn-link mt-2" (click)="addNewRole()">
      <pn-icon icon="plus-circle" />{{ 'volunteers.addRole' | translate }}
    </button>
  `,
  styleUrl: './volunteer-roles-setup.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerRolesSetupComponent {
  readonly setupRoleDto = input.required<SetupRoleDto>();
  readonly leaders = input.required<KeyValue<number, string>[]>();

  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly editors = viewChildren(ManageVolunteerRoleComponent);
  protected readonly leaderChoices = computed(() => [
    { Key: 0, Value: this.translate.instant('volunteers.noLeader') },
    ...this.leaders(),
  ]);

  /** The record to save; nothing while a row is in the way, which then shows why. */
  submit(): SetupRoleDto | null {
    const editors = this.editors();
    // From the bottom up, so that the first wrong row keeps the focus.
    for (const editor of [...editors].reverse()) editor.submit();
    if (!editors.length || !editors.every((editor) => editor.isValid())) return null;
    return { ...this.setupRoleDto(), Roles: editors.map((editor) => editor.getValue()) };
  }

  protected addNewRole(): void {
    const { Roles } = this.setupRoleDto();
    Roles.push(rowAfter(Roles));
    afterNextRender(() => this.editors().at(-1)?.focus(), { injector: this.injector });
  }

  protected deleteRole(role: SetupRow): void {
    const { Roles, DeletedRoles } = this.setupRoleDto();
    Roles.splice(Roles.indexOf(role), 1);
    if (role.Id > 0) DeletedRoles.push(role.Id);
  }

  protected move({ previousIndex, currentIndex }: RowMove): void {
    const { Roles } = this.setupRoleDto();
    moveItemInArray(Roles, previousIndex, currentIndex);
    Roles.forEach((role, index) => (role.Order = index + 1));
  }
}
