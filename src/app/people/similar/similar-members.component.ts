import { ChangeDetectionStrategy, Component, type EventEmitter, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { PermissionDirective } from '@app/core/permissions/permission.directive';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { askBeforeLoss } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ProfileChanges } from '../profile/profile-changes';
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
  private readonly changes = inject(ProfileChanges);
  private readonly modals = inject(PnModalService);

  /** Whoever belongs elsewhere or is archived comes back by the button beside the name. */
  protected isTaken({ ShowPullFromParentServiceButton, IsArchived }: SimilarMemberItem): boolean {
    return !!this.form.takeMember && !ShowPullFromParentServiceButton && !IsArchived;
  }

  protected open(member: SimilarMemberItem): void {
    if (this.isTaken(member)) this.take(member.Id, { emit: this.form.takeMember! });
    else this.modals.openModal(this.GetMemberDashboardUrl(member.Id));
  }

  /** All that was typed goes with the dialog: asks first when it was about somebody else. */
  protected take(id: number, taken: Pick<EventEmitter<number>, 'emit'>): void {
    const { isEdit, model, memberForm } = this.form;
    const { firstName, secondName } = memberForm.value;
    const isOther = firstName && secondName && !model.similarMembers.some(({ Id }) => Id === id);
    if ((isEdit || isOther) && this.changes.isChanged) askBeforeLoss().subscribe((goes) => goes && taken.emit(id));
    else taken.emit(id);
  }
}
