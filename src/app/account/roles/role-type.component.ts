/*
 * Turns a role type into an icon with a translated tooltip. The mapping is a plain function, so
 * other screens can use the same look without this component, which merely recomputes it when its
 * input changes.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { RoleType } from '@app/core/enums/enums';
import { IconComponent } from '@app/shared/icon/icon.component';

/**
 * Any type other than the two tested gets the account look, so a new enum member needs its own
 * line here.
 */
export function lookOfRoleType(type: RoleType) {
  if (type === RoleType.GroupLeader) return { icon: 'users', textKey: 'usersRoles.groupLeader' } as const;
  if (type === RoleType.MemberAccessRole) return { icon: 'user', textKey: 'usersRoles.member' } as const;
  return { icon: 'church', textKey: 'usersRoles.account' } as const;
}

/** The icon of a kind of role. */
@Component({
  selector: 'pn-role-type',
  imports: [IconComponent, MatTooltip, TranslatePipe],
  template: `<pn-icon matTooltipPosition="above" [icon]="look().icon" [matTooltip]="look().textKey | translate" />`,
  styles: `
    :host {
      margin-inline-end: var(--space-2);
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RoleTypeComponent {
  readonly type = input.required<RoleType>();
  protected readonly look = computed(() => lookOfRoleType(this.type()));
}
