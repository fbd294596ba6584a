import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { MergeMembersService } from '../records/merge-members.service';
import { type AfterMerge, MergeDialogComponent } from './merge-dialog.component';

/** Merges one chosen person into another. Each box leaves out the person of the other one. */
@Component({
  selector: 'pn-manual-merge',
  imports: [ComboBoxComponent, FieldLabelComponent, SrcDirective, TranslatePipe],
  templateUrl: './manual-merge.component.html',
  styles: `
    .pn-card {
      max-inline-size: 60rem;
    }
    img {
      inline-size: 2rem;
      block-size: 2rem;
      border-radius: var(--corner-full);
      object-fit: cover;
    }
    small {
      display: block;
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManualMergeComponent {
  @Output() readonly left = new EventEmitter<void>();

  readonly model = { firstMemberId: null as number | null, secondMemberId: null as number | null };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(MergeMembersService);
  private readonly dialogs = inject(DialogUtilityService);

  readData({ text = '', answerWith }: ItemsRequest, otherId: number | null): void {
    const search = {
      SearchText: text,
      ExcludedMembersIds: otherId ? [otherId] : [],
      IncludeArchived: false,
      SearchInAccount: false,
    };
    answerWith(this.service.listLightMembersByName(search));
  }

  mergeMember(): void {
    const { model } = this;
    this.requests.save(this.service.fixMergeMemberManually(model.firstMemberId!, model.secondMemberId!), ({ Message }) => {
      model.firstMemberId = model.secondMemberId = null;
      const dialog = this.dialogs.openDialog<MergeDialogComponent, AfterMerge>(MergeDialogComponent, Message, 'md', '', true);
      this.requests.listen(dialog.afterClosed(), (next) => next === 'start' && this.left.emit());
    });
  }
}
