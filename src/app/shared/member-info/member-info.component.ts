import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Layers } from '@app/core/layers/layers';
import { PermissionService } from '@app/core/permissions/permission.service';
import { withoutDirectionOverrides } from '@app/core/utilities/direction-overrides';
import { PnModalService } from '../dialogs/pn-modal.service';
import { SrcDirective } from '../images/src.directive';
import { LabelValuePairComponent } from '../label-value-pair/label-value-pair.component';

/** A person, or a contact, by photo and name; the name opens their page as a dialog for whoever may see it. */
@Component({
  selector: 'pn-member-info',
  imports: [LabelValuePairComponent, NgTemplateOutlet, SrcDirective, TranslatePipe],
  templateUrl: './member-info.component.html',
  styleUrl: './member-info.component.scss',
  host: {
    '[class.full-width]': 'isMobileFullWidth',
    '[class.wraps]': 'allowWrap && !isMobileMode',
    '[class.line-height-unset]': 'removeNameLineHeightOnDesktop',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MemberInfoComponent extends BaseComponent {
  @Input({ transform: withoutDirectionOverrides }) name = '';
  @Input() photo?: string | null;
  @Input() hidePhoto?: boolean;
  /** 0 for a guest, who has no page. */
  @Input() memberId?: number | null;
  @Input() isSelected = false;
  @Input() isMobileMode = false;
  /** On narrow screens. */
  @Input() isMobileFullWidth = true;
  @Input() isChurchPhoto = false;
  /** A long name takes a second line instead of being cut. */
  @Input() allowWrap = false;
  @Input() removeNameLineHeightOnDesktop = false;
  @Input() isContact?: boolean;
  /** The photo was clicked. */
  @Output() readonly toggleSelected = new EventEmitter<void>();
  @Output() readonly memberOpened = new EventEmitter<void>();
  private readonly rights = inject(PermissionService).holders;
  private readonly modal = inject(PnModalService);
  private readonly layers = inject(Layers);

  protected get isLink(): boolean {
    return (this.memberId ?? 0) > 0 && this.rights[this.isContact ? 'contacts' : 'members'].read;
  }

  open(): void {
    const { memberId } = this;
    if (!memberId) return;
    const open = () => {
      this.modal.openModal(
        this.isContact
          ? `${Actions.Core.Member.manageContactUrl}/${memberId}?${QueryStrings.isView}=true`
          : this.GetMemberDashboardUrl(String(memberId)),
      );
      this.memberOpened.emit();
    };
    // Whoever listens closes the dialog that the name stands in.
    if (this.memberOpened.observed) this.layers.askFirst(open);
    else open();
  }
}
