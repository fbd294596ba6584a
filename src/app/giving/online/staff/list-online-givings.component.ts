import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { ContributionSearchType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WINDOW } from '@app/core/settings/window';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { SearchComponent } from '@app/shared/search/search.component';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { type GridDataSource } from '@app/shared/table/table-records';
import { ContributionsService } from '../../contributions/contributions.service';
import { showGiver } from '../../contributions/giver/convert-guest-to-member.service';
import {
  type GivingConvertedEvent,
  type OnlineGivingPaymentDto,
  type OnlineGivingsFilter,
  type OnlinePaymentsVm,
  type RecurringGivingDto,
} from '../giving-records';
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
    SELECT,
    SearchComponent,
    SegmentComponent,
    TranslatePipe,
  ],
  template: `@if (displaySettingActionOnly) {
      <div class="prompt">
        <button type="button" class="btn btn-outline-primary" (click)="openSettings()">
          <pn-icon icon="donate" />{{ 'giving.givingSettings' | translate }}
        </button>
        <h2>{{ 'giving.setUpOnlineAccount' | translate }}</h2>
      </div>
    } @else if (displaySettingActionOnly === false) {
      <div class="d-flex flex-wrap align-items-end gap-3 mb-3">
        <button type="button" class="btn btn-outline-primary me-auto" (click)="openSettings()">
          <pn-icon icon="donate" />{{ 'giving.givingSettings' | translate }}
        </button>
        <div action-menu-filter>
          <div class="d-flex flex-column flex-lg-row align-items-lg-end gap-3">
            <pn-search [placeholder]="'common.searchPeople' | translate" (filterText)="wanted.SearchText = $event; search()" />
            <mat-form-field subscriptSizing="dynamic">
              <mat-label>{{ 'forms.filterBy' | translate }}</mat-label>
              <mat-select [(value)]="wanted.SearchType" (selectionChange)="search()">
                <mat-option [value]="types.All">{{ 'forms.filter.All' | translate }}</mat-option>
                <mat-option [value]="types.People">{{ 'forms.filter.Linked' | translate }}</mat-option>
                <mat-option [value]="types.Anonymous">{{ 'forms.filter.NotLinked' | translate }}</mat-option>
              </mat-select>
            </mat-form-field>
          </div>
        </div>
        <pn-segment [data]="tabs" [active]="activeTab" (change)="activeTab = $event; search()" />
      </div>
      <div [hidden]="!showsPayments">
        <pn-list-giving-payments
          [dataSource]="payments.dataSource"
          [pageSize]="payments.filter.PageSize"
          [pageIndex]="payments.filter.Page"
          [isNameLinkable]="true"
          [isBatchVisible]="true"
          (page)="payments.pageChanged($event)"
          (sort)="payments.sortChanged($event)"
          (export)="service.exportOnlineGivingContributions(payments.listedBy)"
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
          (export)="service.exportRecurrentContributions(recurring.listedBy)"
          (convertedToMemberSuccess)="converted($event)"
        />
      </div>
    }`,
  styles: `
    .prompt {
      max-width: 36rem;
      margin: var(--space-5) auto;
      padding: var(--space-5) var(--space-4);
      border: 2px dashed var(--primary-ink);
      border-radius: var(--corner-l);
      text-align: center;

      .btn {
        min-height: var(--row-height);
        font-size: var(--text-l);
      }

      h2 {
        margin-block: var(--space-3) 0;
        color: var(--text-soft);
        font-size: var(--text-l);
        font-weight: 400;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListOnlineGivingsComponent extends BaseComponent {
  protected readonly service = inject(ContributionsService);
  protected readonly types = ContributionSearchType;
  protected readonly tabs = [
    { value: OnlineGivingsTab.payment, title: 'accountSubscription.payments' },
    { value: OnlineGivingsTab.recurrent, title: 'giving.recurrentGifts' },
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
        .pipe(tap((answer) => answer && this.decideView(answer))),
  );
  protected readonly recurring = new ListPage<OnlineGivingsFilter, RecurringGivingDto>(
    inject(DestroyRef),
    { ...this.start },
    (filter) => this.service.listRecurrentContributions<GridDataSource<RecurringGivingDto>>(filter),
  );
  private readonly window = inject(WINDOW) as Window & { updateFilterMenu?: () => void };
  private readonly pages = inject(PnNavigation);

  constructor() {
    super();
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
    void this.pages.navigateByUrl(Actions.Core.Contributions.onlineGivingSettingsUrl);
  }

  /** Once only: a search that finds nothing must not bring the prompt back. */
  private decideView({ IsPaymentProviderConfigured, Total }: OnlinePaymentsVm): void {
    if (this.displaySettingActionOnly !== undefined) return;
    this.displaySettingActionOnly = !IsPaymentProviderConfigured && !Total;
    this.window.updateFilterMenu?.();
  }
}
