import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseDialogComponent } from '@app/core/base/base-dialog-component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { EmptyValueDirective } from '@app/shared/member-fields/empty-value.directive';
import { PnDatePipe } from '@app/shared/pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { HomeChurchChangeItem } from '../records/home-church';
import { MemberService } from '../records/member.service';

/** A person's changes of the home church so far. */
@Component({
  selector: 'pn-church-change-history',
  imports: [EmptyValueDirective, ModalTemplateComponent, PnDatePipe, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <ng-container ngProjectAs="[title]">{{ 'manageMemberFields.churchChangeHistory' | translate }}</ng-container>
    <div content class="d-grid gap-4">
      @for (change of churchHistoryList; track $index) {
        <section>
          <strong>{{ change.Date | pnDate }}</strong>
          <div>
            {{ 'common.By' | translate }}
            @if (change.ChangedById > 0) {
              <button type="button" class="btn-link" dir="auto" (click)="openMember(change)">{{ change.ChangedByName }}</button>
            } @else {
              <span dir="auto">{{ change.ChangedByName }}</span>
            }
          </div>
          <div class="d-flex gap-2">
            {{ 'common.fromChurch' | translate }}
            <strong dir="auto" [emptyValue]="change.FromChurch">{{ change.FromChurch }}</strong>
          </div>
          <div class="d-flex gap-2">
            {{ 'common.toChurch' | translate }} <strong dir="auto" [emptyValue]="change.ToChurch">{{ change.ToChurch }}</strong>
          </div>
          <div dir="auto">{{ change.Reason }}</div>
        </section>
      }
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChurchChangeHistoryComponent extends BaseDialogComponent {
  protected churchHistoryList: HomeChurchChangeItem[] = [];
  private readonly modals = inject(PnModalService);
  private readonly dialog = inject(MatDialogRef);

  constructor() {
    super();
    const history = inject(MemberService).getMemberHomeChurchHistory(inject<number>(MAT_DIALOG_DATA));
    new ScreenRequests(inject(DestroyRef)).load(history, (changes) => (this.churchHistoryList = changes ?? []));
  }

  protected openMember({ ChangedById }: HomeChurchChangeItem): void {
    this.dialog.close();
    this.modals.openModal(this.GetMemberDashboardUrl(ChangedById));
  }
}
