import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import type { MemberGivingFilterDto, MemberPayments, RecurringGivingDto } from '@app/giving';
import { MemberContributionsComponent } from '@app/giving/member-screens';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { MemberGivingService } from './member-giving.service';

@Component({
  imports: [MemberContributionsComponent],
  // The view fixes its first filter when it is made, so it waits for the family's name.
  template: `@if (familyName !== undefined) {
    <pn-member-contributions
      [memberFullName]="user?.CurrentMemberFullName ?? ''"
      [familyName]="familyName"
      [paymentsDataSource]="payments"
      [recurrentDataSource]="recurring"
      (paymentsFilterChanged)="listPayments($event)"
      (recurrentFilterChanged)="listRecurring($event)"
      (exportPaymentsData)="service.exportGivings(mine($event))"
      (exportRecurrentData)="service.exportMemberRecurringGivings(mine($event))"
    />
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GivingsComponent {
  protected readonly service = inject(MemberGivingService);
  protected readonly user = inject(Globals).currentUserSettingsVm;
  protected familyName?: string;
  protected payments?: MemberPayments;
  protected recurring?: GridDataSource<RecurringGivingDto>;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loadingPayments?: Subscription;
  private loadingRecurring?: Subscription;

  constructor() {
    this.requests.load(this.service.getFamilyMembers(), (name) => (this.familyName = name ?? ''));
  }

  protected mine(filter: MemberGivingFilterDto): MemberGivingFilterDto {
    return { ...filter, MemberId: this.user?.CurrentMembeId ?? 0 };
  }

  protected listPayments(filter: MemberGivingFilterDto): void {
    this.loadingPayments?.unsubscribe();
    this.loadingPayments = this.requests.load(
      this.service.listGivings(this.mine(filter)),
      (answer) => (this.payments = answer ?? this.payments),
    );
  }

  protected listRecurring(filter: MemberGivingFilterDto): void {
    this.loadingRecurring?.unsubscribe();
    const request = this.service.listMemberRecurringGivings(this.mine(filter));
    this.loadingRecurring = this.requests.load(request, (answer) => (this.recurring = answer ?? this.recurring));
  }
}
