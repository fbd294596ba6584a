import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { PermissionDirective } from '@app/core/permissions/permission.directive';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ProfileForm } from '../profile/profile-form';
import type { SimilarMemberItem } from '../records/similar-member-item';

/** The people found for one field, under that field; nothing while there are none. */
@Component({
  selector: 'pn-similar-members',
  imports: [IconComponent, PermissionDirective, SrcDirective, TranslatePipe],
  templateUrl: './similar-members.component.html',
  styleUrl: './similar-members.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SimilarMembersComponent extends BaseComponent {
  @Input() members: SimilarMemberItem[] = [];
  protected readonly form = inject(ProfileForm);
  private readonly modals = inject(PnModalService);

  /** Whoever belongs elsewhere or is archived comes back by the button beside the name. */
  protected isTaken({ ShowPullFromParentServiceButton, IsArchived }: SimilarMemberItem): boolean {
    return !!this.form.takeMember && !ShowPullFromParentServiceButton && !IsArchived;
  }

  protected open(member: SimilarMemberItem): void {
    if (this.isTaken(member)) this.form.takeMember!(member.Id);
    else this.modals.openModal(this.GetMemberDashboardUrl(member.Id));
  }
}
