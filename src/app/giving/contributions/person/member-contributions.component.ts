import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { WINDOW } from '@app/core/settings/window';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { type GridDataSource, type PaginationFilter, type SortDescriptor } from '@app/shared/table/table-records';
import { type RecurringGivingDto } from '../../online/giving-records';
import { ListRecurrentComponent } from '../../online/lists/list-recurrent.component';
import { type MemberGivingFilterDto } from '../records/filters';
import { type MemberPayments, openGivingFilter, type StatementPerson } from './member-giving-records';
import { MemberPaymentsComponent } from './member-payments.component';

const PAYMENTS = 1;
const RECURRING = 2;

/** One person's payments and, if there are any, their recurring givings. The host answers the filters that it emits. */
@Component({
  selector: 'pn-member-contributions',
  imports: [ListRecurrentComponent, MemberPaymentsComponent, SegmentComponent],
  template: `
    @if (paymentsDataSource?.IsMemberHasRecurringGivings || showsRecurring) {
      <pn-segment class="d-block mb-3" [data]="tabs" (change)="chooseTab($event)" />
    }
    <div [hidden]="showsRecurring">
      <pn-member-payments
        [memberFullName]="memberFullName"
        [familyName]="familyName"
        [member]="memeber"
        [dataSource]="paymentsDataSource"
        [ignoreHeight]="ignoreHeight"
        [insideModal]="insideModal"
        (filterChanged)="paymentsFilterChanged.emit($event)"
        (exportData)="exportPaymentsData.emit($event)"
      />
    </div>
    <div [hidden]="!showsRecurring">
      <pn-list-giving-recurrent
        [dataSource]="recurrentDataSource"
        [pageSize]="filter.PageSize"
        [pageIndex]="filter.Page"
        [ignoreHeight]="ignoreHeight"
        [insideModal]="insideModal"
        (page)="pageChanged($event)"
        (sort)="sortChanged($event)"
        (export)="exportRecurrentData.emit(filter)"
      />
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberContributionsComponent implements OnInit {
  @Input() memberFullName = '';
  /** Empty for somebody without a family. */
  @Input() familyName = '';
  @Input() paymentsDataSource?: MemberPayments;
  @Input() recurrentDataSource?: GridDataSource<RecurringGivingDto>;
  @Input() ignoreHeight = false;
  @Input() insideModal = false;
  /** None in the member area, which offers no statements. */
  @Input() memeber?: StatementPerson;
  @Output() readonly paymentsFilterChanged = new EventEmitter<MemberGivingFilterDto>();
  @Output() readonly recurrentFilterChanged = new EventEmitter<MemberGivingFilterDto>();
  @Output() readonly exportPaymentsData = new EventEmitter<MemberGivingFilterDto>();
  @Output() readonly exportRecurrentData = new EventEmitter<MemberGivingFilterDto>();

  protected readonly tabs = [
    { value: PAYMENTS, title: 'accountSubscription.payments' },
    { value: RECURRING, title: 'giving.recurrentGifts' },
  ];
  protected readonly filter = openGivingFilter();
  protected showsRecurring = false;
  private readonly page = inject(WINDOW) as Window & { updateFilterMenu?: () => void };

  ngOnInit(): void {
    this.page.updateFilterMenu?.();
  }

  protected chooseTab(tab: number): void {
    this.showsRecurring = tab === RECURRING;
    if (this.showsRecurring && !this.recurrentDataSource) this.recurrentFilterChanged.emit({ ...this.filter });
    this.page.updateFilterMenu?.();
  }

  protected pageChanged({ Page, PageSize }: PaginationFilter): void {
    this.recurrentFilterChanged.emit({ ...Object.assign(this.filter, { Page, PageSize }) });
  }

  protected sortChanged(sort: SortDescriptor): void {
    Object.assign(this.filter, { Sort: { ...sort }, Page: 1 });
    if (this.recurrentDataSource?.ServerPaging) this.recurrentFilterChanged.emit({ ...this.filter });
  }
}
