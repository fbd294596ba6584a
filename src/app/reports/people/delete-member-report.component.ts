import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { TranslateService } from '@app/core/translate/translate.service';
import { MemberDashboardService } from '@app/people';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { REPORT_PAGE, ReportColumn, ReportPageComponent } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { ReportService } from '../shared/report.service';
import { FIRST_PAGE, newestFirst, RESTORE_QUESTION } from '../shared/report-defaults';
import type { DeletedMemberVm, MemberReportFilterDto } from './people-records';

/** The people who were deleted lately, and the way back. */
@Component({
  selector: 'pn-delete-member-report',
  imports: [
    BulkButtonComponent,
    DateRangeComponent,
    FormsModule,
    IconComponent,
    MatInputModule,
    MatMenuModule,
    MemberInfoComponent,
    REPORT_PAGE,
    SelectionCountComponent,
    TranslatePipe,
  ],
  templateUrl: './delete-member-report.component.html',
  styles: `
    @use '../../shared/list-page/people-table';

    // Room for the ring around a selected photo.
    pn-member-info {
      padding: var(--space-1);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DeleteMemberReportComponent implements OnInit {
  private readonly service = inject(ReportService);
  private readonly dashboards = inject(MemberDashboardService);
  private readonly hub = inject(ModalCommunication);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly page = viewChild.required(ReportPageComponent<MemberReportFilterDto, DeletedMemberVm>);

  protected readonly list = new ListPage<MemberReportFilterDto, DeletedMemberVm>(
    inject(DestroyRef),
    { ...FIRST_PAGE, SearchText: '', FromDate: null, ToDate: null, Sort: null },
    (asked) => this.service.listDeletedMember(asked),
  );
  /** What the controls hold. It counts from Filter on: "all" must not come to mean other people on a change of page. */
  protected readonly chosen: Pick<MemberReportFilterDto, 'SearchText' | 'FromDate' | 'ToDate'> = { SearchText: '' };
  protected readonly defaultSort = newestFirst();
  protected readonly columns: ReportColumn<DeletedMemberVm>[] = [
    { field: 'MemberName', headerKey: 'common.name' },
    { field: 'Date', headerKey: 'common.Date', isDateTime: true, sortable: true },
    { field: 'DeletedByName', headerKey: 'usersPage.user' },
    {
      field: 'Actions',
      menu: (row) => (this.list.selectedCount ? [] : [{ textKey: 'archived.restore', run: () => this.restoreMember(row) }]),
    },
  ];

  protected get table() {
    return this.page().table();
  }

  ngOnInit(): void {
    this.list.load();
    this.list.reloadOn(this.hub.membersChangeAnnounced$.pipe(filter(({ action }) => action === ChangeAction.Restore)));
  }

  protected filter(): void {
    if (this.list.selection.selectAll) this.table.clearSelection();
    this.list.loadFirstPage(this.chosen);
  }

  protected openBulkRestorePopup(): void {
    const { selection, selectedCount: count } = this.list;
    this.requests.confirmAndSave(
      { ...RESTORE_QUESTION, msg: this.translate.instantHtml('archived.confirmBulkRestoreMembers', { count }) },
      () => this.service.bulkRestoreDeletedMember(selection, count),
      () => {
        this.table.clearSelection();
        this.list.load();
      },
      { notSaved: () => this.list.load() },
    );
  }

  private restoreMember({ MemberId }: DeletedMemberVm): void {
    this.requests.confirmAndSave(
      RESTORE_QUESTION,
      () => this.dashboards.restoreDeletedMember(MemberId),
      () => this.list.load(),
    );
  }
}
