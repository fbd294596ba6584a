import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, tap } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { Grid } from '@app/core/constants/limits';
import { FamilySearchType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { type FollowUpReportChoices, type FollowUpReportFilter, ReportService } from '@app/reports';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { REPORT_PAGE, type ReportColumn } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { type FollowUpReportItem, NOT_FOLLOWED_UP } from '../records/report-records';

type Column = ReportColumn<FollowUpReportItem>;

const CHOICES = ['FollowedUpOrNot', 'SelectedDuration', 'FollowTypeId', 'AreaId', 'GroupId'] as const;

const NAME: Column = {
  field: 'MemberFullName',
  headerKey: 'common.name',
  personId: (row) => row.MemberId,
  photo: (row) => row.PhotoPath,
};
const CONTACT: Column[] = [
  { field: 'MemberMobile', headerKey: 'membersPage.mobile', isContact: true },
  { field: 'MemberEmail', headerKey: 'common.Email', isContact: true },
];
const PEOPLE_COLUMNS = [NAME, ...CONTACT];
const FOLLOW_UP_COLUMNS: Column[] = [
  NAME,
  { field: 'FollowerFullName', headerKey: 'followUp.responsible', personId: (row) => row.FollowerId, wideOnly: true },
  ...CONTACT.map((column) => ({ ...column, wideOnly: true })),
  { field: 'Date', headerKey: 'common.Date', isDate: true },
  { field: 'FollowTypeType', headerKey: 'common.Type' },
  { field: 'Notes', headerKey: 'common.Notes', wideOnly: true },
];

/** Who was followed up in a period, or who was not. */
@Component({
  imports: [FieldLabelComponent, FormsModule, IconComponent, REPORT_PAGE, SelectComponent, TranslatePipe],
  templateUrl: './follow-up-report.component.html',
  styleUrl: './follow-up-report.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FollowUpReportComponent implements OnInit {
  readonly model = { choices: null as FollowUpReportChoices | null, columns: PEOPLE_COLUMNS };
  protected readonly rights = inject(PermissionService).holders.members;
  protected readonly isAreaShown = inject(MemberSecurityService).isMemberFieldEnabled('AreaName');
  protected readonly service = inject(ReportService);
  protected readonly list = new ListPage<FollowUpReportFilter, FollowUpReportItem>(
    inject(DestroyRef),
    {
      Page: 1,
      PageSize: Grid.defaultPageSizeGridDesktop,
      FollowTypeId: 0,
      FollowedUpOrNot: NOT_FOLLOWED_UP,
      SelectedDuration: 1,
      AreaId: 0,
      GroupId: 0,
      CommunicateWith: FamilySearchType.All,
    },
    (filter) => this.listFollowUps(filter),
  );
  private readonly hub = inject(ModalCommunication);
  private readonly dialogs = inject(DialogService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.requests.load(this.service.index(), (choices) => (this.model.choices = choices));
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
    this.list.reloadOn(this.hub.followUpChangeAnnounced$);
    this.list.load();
  }

  protected openSms(): void {
    void this.dialogs.openSmsDialog({ url: Actions.Core.Report.newFollowUpSmsUrl, filter: { ...this.list.listedBy } });
  }

  private listFollowUps(chosen: FollowUpReportFilter): Observable<GridDataSource<FollowUpReportItem>> {
    // A choice also goes out with a change of page, and another result starts at its beginning.
    if (CHOICES.some((field) => chosen[field] !== this.list.listedBy[field])) chosen.Page = 1;
    const columns = chosen.FollowedUpOrNot === NOT_FOLLOWED_UP ? PEOPLE_COLUMNS : FOLLOW_UP_COLUMNS;
    return this.service.listFollowUps<FollowUpReportItem>({ ...chosen }).pipe(tap(() => (this.model.columns = columns)));
  }
}
