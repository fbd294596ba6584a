import type { DestroyRef } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { Grid } from '@app/core/constants/limits';
import type { MemberRow, MemberRowUpdate } from '@app/people';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';
import type { MemberReportFilterDto } from './people-records';

export type MemberReportCriteria = Omit<MemberReportFilterDto, keyof PaginationFilter>;

/** Gives a report's rows to the shared people list. */
export class PeopleListHost {
  readonly actionsServiceUrl = Actions.Core.Report.memberReportActions;
  data?: GridDataSource<MemberRow>;
  /** The request that gave the rows shown: a bulk action on everybody means these people. */
  usedFilter?: MemberReportFilterDto;
  private readonly requests: ScreenRequests;
  private running?: Subscription;

  constructor(
    screen: DestroyRef,
    private readonly ask: (filter: MemberReportFilterDto) => Observable<GridDataSource<MemberRow> | null>,
  ) {
    this.requests = new ScreenRequests(screen);
  }

  readMembers(criteria: MemberReportCriteria, { Page }: PaginationFilter): void {
    const filter = { ...criteria, Page, PageSize: Grid.defaultPageSizeMembersGridDesktop };
    this.running?.unsubscribe();
    this.running = this.requests.load(this.ask(filter), (answer) => {
      // A refusal has no such field; an empty list may have null in it.
      if (answer?.Data === undefined) return;
      this.data = answer;
      this.usedFilter = filter;
    });
  }

  updateMemberRow({ tableData, updatedMember, updatedDataCallBack }: MemberRowUpdate, date?: 'Birthdate' | 'MarriageDate'): void {
    const row = tableData.find(({ Id }) => Id === updatedMember.Id);
    if (!row) return;
    const { PhotoPath, FullName, Mobile, Email } = updatedMember;
    Object.assign(row, { PhotoPath, FullName, Mobile, Email }, date && { [date]: updatedMember[date] });
    updatedDataCallBack(tableData);
  }
}
