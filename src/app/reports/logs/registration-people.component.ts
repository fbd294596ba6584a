/*
 * Shows people handed over by the opener in a dialog, using the same report table as the full
 * pages. The list makes no request: its source wraps the given array. Opening a person closes the
 * dialog.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { FIRST_PAGE } from '../shared/report-defaults';
import type { RegistrationLogPerson } from './log-records';

/** The people of one entry of the registration log. */
@Component({
  imports: [ModalTemplateComponent, REPORT_PAGE, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <ng-container ngProjectAs="[title]">{{ 'common.theMembers' | translate }}</ng-container>
    <pn-report-page content insideModal idPropName="MemberId" [list]="list" [columns]="columns" (personOpened)="dialog.close()" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegistrationPeopleComponent implements OnInit {
  /**
   * Must be an array, if only an empty one, as its length is read at load.
   */
  private readonly people = inject<RegistrationLogPerson[]>(MAT_DIALOG_DATA);
  protected readonly dialog = inject(MatDialogRef);
  /**
   * Everything is in hand, so the total is the array's own length, 3 for three people, and server
   * paging is off.
   */
  protected readonly list = new ListPage(inject(DestroyRef), { ...FIRST_PAGE }, () =>
    of({ Data: this.people, Total: this.people.length, ServerPaging: false }),
  );
  /**
   * A guest's `MemberId` is null, so `personId` gives no person for that row.
   */
  protected readonly columns: ReportColumn<RegistrationLogPerson>[] = [
    { field: 'MemberName', headerKey: 'common.name', personId: (row) => row.MemberId },
    { field: 'MemberMobile', headerKey: 'membersPage.mobile' },
    { field: 'MemberEmail', headerKey: 'common.Email' },
  ];

  ngOnInit(): void {
    this.list.load();
  }
}
