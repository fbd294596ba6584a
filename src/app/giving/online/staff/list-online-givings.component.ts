import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { ContributionSearchType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { SearchComponent } from '@app/shared/search/search.component';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { type GridDataSource } from '@app/shared/table/table-records';
import { ContributionsService } from '../../contributions/contributions.service';
import {
  type GivingConvertedEvent,
  type OnlineGivingPaymentDto,
  type OnlineGivingsFilter,
  type OnlinePaymentsVm,
  type RecurringGivingDto,
} from '../giving-records';
import { showGiver } from '../lists/giving-list';
import { ListPaymentsComponent } from '../lists/list-payments.component';
import { ListRecurrentComponent } from '../lists/list-recurrent.component';

enum OnlineGivingsTab {
  payment = 1,
  recurrent = 2,
}

/** The church's online payments and recurring givings, under one search. */
@Component({
  imports: [
    IconComponent,
    ListPaymentsComponent,
    ListRecurrentComponent,
    MatSelectModule,
    SearchComponent,
    SegmentComponent,
    TranslatePipe,
  ],
  template: `@if (displaySettingActionOnly !== undefined) {
    <div class="d-flex flex-wrap align-items-center gap-3 mb-3" [class]="displaySettingActionOnly ? 'pn-card flex-column' : ''">
      <button type="button" class="btn btn-outline-primary" (click)="openSettings()">
        <pn-icon icon="donate" />{{ 'giving.givingSettings' | translate }}
      </button>
      @if (displaySettingActionOnly) {
        <p>{{ 'giving.setUpOnlineAccount' | translate }}</p>
      } @else {
        <pn-search
          class="flex-grow-1"
          [placeholder]="'common.searchPlaceHolder' | translate"
          (filterText)="wanted.SearchText = $event; search()"
        />
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'forms.filterBy' | translate }}</mat-label>
          <mat-select [(value)]="wanted.SearchType" (selectionChange)="search()">
            <mat-option [value]="types.All">{{ 'forms.filter.All' | translate }}</mat-option>
            <mat-option [value]="types.People">{{ 'forms.filter.Linked' | translate }}</mat-option>
            <mat-option [value]="types.Anonymous">{{ 'forms.filter.NotLinked' | translate }}</mat-option>
          </mat-select>
        </mat-form-field>
        <pn-segment [data]="tabs" [active]="activeTab" (change)="activeTab = $event; search()" />
      }
    </div>
    @if (!displaySettingActionOnly) {
      <div [hidden]="!showsPayments">
        <pn-list-giving-payments
          [dataSource]="payments.dataSource"
          [pageSize]="payments.filter.PageSize"
          [pageIndex]="payments.filter.Page"
          [isNameLinkable]="true"
          [isBatchVisible]="true"
          (page)="payments.pageChanged($event)"
          (sort)="payments.sortChanged($event)"
          (export)="service.exportOnlineGivingContributions(payments.filter)"
          (convertedToMemberSuccess)="converted($event)"
        />
      </div>
      <div [hidden]="showsPayments">
        <pn-list-giving-recurrent
          [dataSource]="recurring.dataSource"
          [pageSize]="recurring.filter.PageSize"
          [pageIndex]="recurring.filter.Page"
          [isNameLinkable]="true"
          (page)="recurring.pageChanged($event)"
          (sort)="recurring.sortChanged($event)"
          (export)="service.exportRecurrentContributions(recurring.filter)"
          (convertedToMemberSuccess)="converted($event)"
        />
      </div>
    }
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListOnlineGivingsComponent extends BaseComponent {
  protected readonly service = inject(ContributionsService);
  protected readonly types = ContributionSearchType;
  protected readonly tabs = [
    { value: OnlineGivingsTab.payment, title: 'accountSubscription.payments' },
    { value: OnlineGivingsTab.recurrent, title: 'giving.recurrent' },
  ];
  protected activeTab = OnlineGivingsTab.payment;
  protected displaySettingActionOnly?: boolean;
  protected readonly wanted = { SearchText: '', SearchType: ContributionSearchType.All };
  private readonly start = { ...this.wanted, Page: 1, PageSize: 20, Sort: null };
  protected readonly payments = new ListPage<OnlineGivingsFilter, OnlineGivingPaymentDto>(
    inject(DestroyRef),
    { ...this.start },
    (filter) =>
      this.service
        .listOnlineGivingContributions<OnlinePaymentsVm | null>(filter)
        .pipe(
          tap((answer) => answer && (this.displaySettingActionOnly ??= !answer.IsPaymentProviderConfigured && !answer.Total)),
        ),
  );
  protected readonly recurring = new ListPage<OnlineGivingsFilter, RecurringGivingDto>(
    inject(DestroyRef),
    { ...this.start },
    (filter) => this.service.listRecurrentContributions<GridDataSource<RecurringGivingDto>>(filter),
  );
  private readonly pages = inject(PnNavigation);

  constructor() {
    super('ListOnlineGivingsComponent');
    this.clearBodyContentWithoutSkeleton();
    this.payments.load();
  }

  protected get showsPayments(): boolean {
    return this.activeTab === OnlineGivingsTab.payment;
  }

  /** Only the tab in view asks; the other catches up when it is chosen. */
  protected search(): void {
    const list = this.showsPayments ? this.payments : this.recurring;
    const { SearchText, SearchType } = list.filter;
    if (!list.dataSource || SearchText !== this.wanted.SearchText || SearchType !== this.wanted.SearchType)
      list.loadFirstPage(this.wanted);
  }

  protected converted({ memberId, memberName, memberPhotoPath, recurringId }: GivingConvertedEvent): void {
    const payments = this.payments.dataSource?.Data.filter(({ RecurringId }) => RecurringId === recurringId) ?? [];
    const givings = this.recurring.dataSource?.Data.filter(({ Id }) => Id === recurringId) ?? [];
    for (const row of [...payments, ...givings])
      showGiver(row, { Key: memberId, Value: memberName, Description: memberPhotoPath });
  }

  protected openSettings(): void {
    void this.pages.navigateByUrl('/Core/Contributions/OnlineGiving/Settings');
  }
}
