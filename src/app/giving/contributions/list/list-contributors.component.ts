import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, Output, viewChild } from '@angular/core';
import { Paths } from '@app/core/constants/fields';
import { ContactService, MemberListType, MemberRow } from '@app/people';
import { MembersListComponent } from '@app/people/screens';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type GridDataSource } from '@app/shared/table/table-records';
import { type ContributionsFilterDto } from '../records/filters';

/** The givers of the filtered gifts, on the people grid. */
@Component({
  selector: 'pn-list-contributors',
  imports: [MembersListComponent],
  template: `<pn-members-list
    actionsServiceUrl="Core/Contribution/ContributorsBulkAction"
    checkNeedConvertToMemberProp="IsContact"
    [memberType]="memberType"
    [allowExportExcelOnly]="true"
    [hideCommunicateWithFilter]="true"
    [usedFilter]="bulkFilter"
    [data]="dataSource"
    (refreshData)="listContributors.emit($event.Page)"
    (convertToMember)="convertToMember($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListContributorsComponent {
  @Input() dataSource?: GridDataSource<MemberRow>;
  /** The page that is wanted. */
  @Output() readonly listContributors = new EventEmitter<number>();

  protected readonly memberType = MemberListType.Contributor;
  protected bulkFilter: object | null = null;
  private readonly contacts = inject(ContactService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly grid = viewChild.required(MembersListComponent);

  @Input({ required: true }) set usedFilter(filter: ContributionsFilterDto) {
    this.bulkFilter = { ContributionFilter: filter, Page: 1, PageSize: filter.PageSize };
  }

  /** The grid asks for its page itself, so that its pager and its selection go along. */
  reloadGrid(isFirstPage: boolean): void {
    this.grid().reloadGrid(false, isFirstPage);
  }

  protected convertToMember(row: MemberRow): void {
    if (!row.IsContact) return;
    this.requests.save(
      this.contacts.convertContactToMember(row.Id),
      () => Object.assign(row, { IsContact: false, PhotoPath: Paths.DefaultPhoto }),
      { alongside: true },
    );
  }
}
