import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { Subscription } from 'rxjs';
import { MemberModel } from '@app/people';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type GridDataSource } from '@app/shared/table/table-records';
import { type RecurringGivingDto } from '../../online/giving-records';
import { ContributionsService } from '../contributions.service';
import { type MemberGivingFilterDto } from '../records/filters';
import { MemberContributionsComponent } from './member-contributions.component';
import { type MemberPayments } from './member-giving-records';

/** The giving tab of a person's dashboard. */
@Component({
  imports: [MemberContributionsComponent],
  template: `<pn-member-contributions
    [memeber]="member"
    [memberFullName]="member.FullName ?? ''"
    [familyName]="(member.FamilyMembers?.length ?? 0) > 1 ? member.Name.SecondName : ''"
    [ignoreHeight]="true"
    [insideModal]="true"
    [paymentsDataSource]="payments"
    [recurrentDataSource]="recurring"
    (paymentsFilterChanged)="listPayments($event)"
    (recurrentFilterChanged)="listRecurring($event)"
    (exportPaymentsData)="service.exportMemberGivings(ofMember($event))"
    (exportRecurrentData)="service.exportMemberRecurrentContributions(ofMember($event))"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GivingTabComponent {
  @Input({ required: true }) member!: MemberModel;

  protected readonly service = inject(ContributionsService);
  protected payments?: MemberPayments;
  protected recurring?: GridDataSource<RecurringGivingDto>;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loadingPayments?: Subscription;
  private loadingRecurring?: Subscription;

  protected ofMember(filter: MemberGivingFilterDto): MemberGivingFilterDto {
    return { ...filter, MemberId: this.member.Id };
  }

  protected listPayments(filter: MemberGivingFilterDto): void {
    this.loadingPayments?.unsubscribe();
    const request = this.service.listMemberContributions<MemberPayments | null>(this.ofMember(filter));
    this.loadingPayments = this.requests.load(request, (answer) => (this.payments = answer ?? this.payments));
  }

  protected listRecurring(filter: MemberGivingFilterDto): void {
    this.loadingRecurring?.unsubscribe();
    const request = this.service.listMemberRecurringGivings<typeof this.recurring>(this.ofMember(filter));
    this.loadingRecurring = this.requests.load(request, (answer) => (this.recurring = answer ?? this.recurring));
  }
}
