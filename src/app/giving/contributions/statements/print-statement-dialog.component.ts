import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { RecordDialogComponent } from '../books/record-dialog.component';
import { ContributionsService } from '../contributions.service';
import { StatementSortBy } from '../records/enums';
import { type ContributionsFilterDto } from '../records/filters';

@Component({
  imports: [FormsModule, MatRadioModule, RecordDialogComponent, TranslatePipe],
  template: `<pn-record-dialog
    titleKey="contributions.printStatement"
    actionKey="exportDialog.downLoad"
    (save)="download()"
    (dismiss)="closeDialog()"
  >
    <span id="statement-order">{{ 'quickAttendancePage.filterSortBy' | translate }}{{ 'common.colon' | translate }}</span>
    <mat-radio-group class="d-flex flex-wrap gap-3" aria-labelledby="statement-order" [(ngModel)]="sortBy">
      <mat-radio-button [value]="orders.FirstName">{{ 'manageMemberFields.fields.FirstName' | translate }}</mat-radio-button>
      <mat-radio-button [value]="orders.LastName">{{ 'member.lastName' | translate }}</mat-radio-button>
      <mat-radio-button [value]="orders.EnvelopeNumber">{{ 'contributions.envelopeNumber' | translate }}</mat-radio-button>
    </mat-radio-group>
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintStatementDialogComponent extends OperationDialog<ContributionsFilterDto> {
  protected readonly orders = StatementSortBy;
  protected sortBy = StatementSortBy.FirstName;
  private readonly service = inject(ContributionsService);

  constructor() {
    super('PrintStatementDialogComponent');
  }

  protected download(): void {
    this.service.printContributionStatement({ ...this.data, ExtraInfo: JSON.stringify({ data: { sortBy: this.sortBy } }) });
    this.closeDialog();
  }
}
