/*
 * Lists the forms that one person has answered, and opens an answer in a dialog when its form's
 * name is clicked. The person's id comes from the host as an input, goes into the filter of
 * `ListPage`, and that fetches the pages through `FormsService`. Rows are told apart by
 * `FormEntryId`, not by form, so a form answered twice gives two rows.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Grid } from '@app/core/constants/limits';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { TABLE } from '@app/shared/table/table';
import { FormsService } from '../forms.service';
import { MemberFormListItem, MemberFormsFilter } from '../records/submission-records';
import { SubmissionDetailsDialogComponent } from './submission-details-dialog.component';

/** The tab of a person's dashboard with the submissions that are linked with them. */
@Component({
  selector: 'pn-member-forms',
  imports: [PnDatePipe, TABLE, TranslatePipe],
  template: `<pn-table
    idPropName="FormEntryId"
    [ignoreHeight]="true"
    [hideSkeletonAvatar]="true"
    [dataSource]="list.dataSource"
    [pageSize]="list.filter.PageSize"
    [pageIndex]="list.filter.Page"
    (page)="list.pageChanged($event)"
  >
    <pn-table-column field="FormName">
      <ng-template pnTemplateHeader>{{ 'common.form' | translate }}</ng-template>
      <ng-template pnTemplateCell let-row="element">
        <button type="button" class="btn-link" dir="auto" (click)="openMemberFormModal(row)">{{ row.FormName }}</button>
      </ng-template>
    </pn-table-column>
    <pn-table-column field="Date">
      <ng-template pnTemplateHeader>{{ 'common.Date' | translate }}</ng-template>
      <ng-template pnTemplateCell let-row="element">{{ row.CreateDate | pnDate }}</ng-template>
    </pn-table-column>
  </pn-table>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberFormsComponent implements OnInit {
  @Input({ required: true }) memberId!: number;

  private readonly service = inject(FormsService);
  private readonly dialogs = inject(DialogUtilityService);
  /**
   * `MemberId: 0` only holds the place: inputs aren't set yet while the fields are initialised.
   * Nothing may be loaded before `ngOnInit` has put in the real id.
   */
  readonly list = new ListPage<MemberFormsFilter, MemberFormListItem>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, MemberId: 0 },
    (filter) => this.service.listMemberForms(filter),
  );

  ngOnInit(): void {
    // The first moment at which `memberId` can be read. It runs once for each instance, so the
    // list belongs to the person given at the start.
    this.list.loadFirstPage({ MemberId: this.memberId });
  }

  openMemberFormModal(row: MemberFormListItem): void {
    // The dialog gets the id of the entry, not of the form, and the name from the row, so its
    // title needs no request.
    this.dialogs.openDialog(SubmissionDetailsDialogComponent, { submissionId: row.FormEntryId, FormName: row.FormName }, 'md');
  }
}
