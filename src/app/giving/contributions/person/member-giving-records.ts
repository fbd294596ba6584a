import { Grid } from '@app/core/constants/limits';
import { MemberModel } from '@app/people';
import { type GridDataSource } from '@app/shared/table/table-records';
import { type OnlineGivingPaymentDto } from '../../online/giving-records';
import { type MemberGivingFilterDto } from '../records/filters';

export interface MemberPayments extends GridDataSource<OnlineGivingPaymentDto> {
  TotalAmount?: string;
  IsMemberHasRecurringGivings?: boolean;
}

/** Whom a statement is for. */
export type StatementPerson = Pick<MemberModel, 'Id' | 'Email'>;

/** The first page of all that a family gave. */
export function openGivingFilter(): MemberGivingFilterDto {
  return {
    Page: 1,
    PageSize: Grid.defaultPageSizeGridDesktop,
    MemberId: 0,
    StartDate: null,
    EndDate: null,
    IncludeFamilyMembers: true,
    Sort: null,
  };
}
