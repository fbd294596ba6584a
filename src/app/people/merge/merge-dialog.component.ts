import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MergeMembersService } from '../records/merge-members.service';
import type { DuplicateMemberVm } from './duplicate-member-vm';

/** The groups that are still to be merged, or what the service has said of a merge by hand that is done. */
export type MergeDialogData = DuplicateMemberVm[][] | string;

/** How the user wants to go on after a merge. */
export type AfterMerge = 'again' | 'start';

/** Asks before duplicates are merged, and says when people have been. */
@Component({
  imports: [ConfirmTemplateComponent, IconComponent, TranslatePipe],
  template: `
    @let count = { length: goneCount };
    <confirm-template
      [showConfirmIcon]="false"
      [hideCloseButton]="requests.isSaving"
      (onClose)="closeDialog(isMerged ? 'start' : undefined)"
    >
      <ng-container ngProjectAs="[title]"
        ><pn-icon icon="cog" /> {{ 'mergeMembers.fixDuplicatesTitle' | translate }}</ng-container
      >
      <div content class="d-flex flex-column align-items-center gap-2 text-center" aria-live="polite">
        @if (isMerged) {
          <pn-icon class="sign text-green" icon="check-circle" />
          <b>{{ 'mergeMembers.successMergeMsg' | translate: count }}</b>
          @if (message) {
            <span>{{ message }}</span>
          }
          <button type="button" class="btn-link" (click)="openMembersPage()">
            {{ 'mergeMembers.openFixedData' | translate }}
          </button>
        } @else {
          <pn-icon class="sign text-yellow" icon="info-circle" />
          <b>{{ 'mergeMembers.confirmMergeMsg' | translate: count }}</b>
          <span class="text-red">{{ 'mergeMembers.headerWarningTxt' | translate }}</span>
        }
      </div>
      <ng-container ngProjectAs="[actions]">
        @if (isMerged) {
          <button type="button" class="btn btn-primary" (click)="closeDialog('again')">
            {{ (groups ? 'mergeMembers.searchOnDuplicateAgain' : 'mergeMembers.startMergeAgain') | translate }}
          </button>
        } @else {
          <button
            type="button"
            class="btn btn-primary"
            [class.is-working]="requests.isSaving"
            [disabled]="requests.isSaving"
            (click)="executeMerge()"
          >
            {{ 'mergeMembers.executeMerge' | translate }}
          </button>
        }
      </ng-container>
    </confirm-template>
  `,
  styles: `
    .sign {
      font-size: var(--space-5);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MergeDialogComponent extends OperationDialog<MergeDialogData> {
  protected readonly groups = Array.isArray(this.data) ? this.data : null;
  protected isMerged = !this.groups;
  /** A notice would be gone before its names are read. */
  protected message = typeof this.data === 'string' ? this.data : '';
  /** So many people are there no more afterwards. Somebody can stand in several groups. */
  protected readonly goneCount = this.groups
    ? new Set(this.groups.flat().flatMap(({ Id, IsSelected }) => (IsSelected ? [] : Id))).size
    : 1;
  private readonly globals = inject(Globals);
  private readonly service = inject(MergeMembersService);
  private readonly navigation = inject(PnNavigation);

  constructor() {
    super();
    if (!this.groups) this.globals.CurrentMembersCount--;
  }

  protected executeMerge(): void {
    this.perform(this.service.fixDuplicateMembers(this.groups!), ({ Message }) => {
      this.isMerged = true;
      this.message = Message;
      this.globals.CurrentMembersCount -= this.goneCount;
    });
  }

  protected openMembersPage(): void {
    this.closeDialog();
    void this.navigation.navigateByUrl(Actions.Core.Member.controllerName);
  }
}
