import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SegmentComponent, type SegmentOption } from '@app/shared/segment/segment.component';
import { ContributionsService } from '../contributions.service';
import { ContributionChartsComponent } from './contribution-charts.component';
import { ContributionsManager, ContributionsView } from './contributions.manager';
import { ContributionsFilterComponent } from './contributions-filter.component';
import { ContributionsSummaryComponent } from './contributions-summary.component';
import { ContributionsTableComponent } from './contributions-table.component';
import { ListContributorsComponent } from './list-contributors.component';

/** The gifts that match a filter: as a list with its summary, as their givers, or as charts. */
@Component({
  imports: [
    ContributionChartsComponent,
    ContributionsFilterComponent,
    ContributionsSummaryComponent,
    ContributionsTableComponent,
    ListContributorsComponent,
    SegmentComponent,
    TranslatePipe,
  ],
  template: `
    @let batches = manager.selectedBatches;
    <div class="main">
      <div class="d-flex flex-wrap align-items-center justify-content-between gap-2 mb-3">
        <p class="total" role="status">
          {{ 'contributions.totalAmount' | translate }}{{ 'common.colon' | translate }}&nbsp;<strong
            ><bdi>{{ manager.totalAmount || (manager.summary ? 0 : '') }}</bdi></strong
          >
          @if (batches.length === 1) {
            &ngsp;<small
              >({{ 'contributions.batches.batchNumber' | translate }}{{ 'common.colon' | translate }}
              <bdi>{{ batches[0].Value }}</bdi>)</small
            >
          }
        </p>
        <pn-segment [data]="segments" [active]="manager.viewType" (change)="manager.viewChanged($event)" />
      </div>
      <div [hidden]="manager.viewType !== views.List">
        <pn-contributions-table [manager]="manager" [class.loading]="manager.gifts && manager.isLoading('view')" />
        @if (manager.gifts?.Data?.length && manager.summary) {
          <pn-contributions-summary
            class="d-none d-md-grid mt-3"
            [class.loading]="manager.isLoading('summary')"
            [summary]="manager.summary"
            [filter]="manager.applied"
            [selectedBatches]="manager.selectedBatches"
          />
        }
      </div>
      @if (manager.viewType === views.Contributors) {
        <pn-list-contributors
          [usedFilter]="manager.applied"
          [dataSource]="manager.contributors"
          (listContributors)="manager.listContributors($event)"
        />
      } @else if (manager.viewType === views.Chart && manager.charts) {
        <pn-contribution-charts [data]="manager.charts" />
      }
    </div>
    <aside class="pn-card" [attr.aria-label]="'membersPage.AdvancedSearchLabel' | translate">
      <pn-contributions-filter action-menu-filter [manager]="manager" />
    </aside>
  `,
  styles: `
    :host {
      display: flex;
      align-items: flex-start;
      gap: var(--space-3);
    }

    .main {
      flex: 1;
      min-width: 0;
    }

    .total {
      margin: 0;
      font-size: var(--text-l);
    }

    // A quick answer shows no veil at all.
    .loading {
      opacity: 0.5;
      transition: opacity var(--quick) 0.3s;
    }

    aside {
      position: sticky;
      top: 0;
      flex: none;
      width: 17.5rem;
      max-height: calc(100dvh - var(--navbar-height) - var(--space-5));
      padding: var(--space-3) var(--space-3) 0;
      overflow-y: auto;
      scroll-padding-block-end: 5rem; // Its buttons stay at its end.
    }

    // The header's filter dialog has the panel then, but for its search box.
    @media (width < 992px) {
      :host {
        flex-direction: column-reverse;
        align-items: stretch;
        gap: 0;
      }

      aside {
        position: static;
        width: auto;
        padding: 0;
        overflow: visible;
        border: 0;
        background: none;
        box-shadow: none;
      }

      aside ::ng-deep pn-search {
        margin-block-end: var(--space-3);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContributionsComponent extends BaseComponent implements OnInit {
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly hub = inject(ModalCommunication);
  private readonly route = inject(ActivatedRoute);
  protected readonly manager = new ContributionsManager(inject(ContributionsService), this.requests);
  protected readonly views = ContributionsView;
  private readonly givers = viewChild(ListContributorsComponent);
  protected readonly segments: SegmentOption[] = [
    { value: ContributionsView.List, icon: 'list', title: 'contributions.list' },
    { value: ContributionsView.Contributors, icon: 'users', title: 'contributions.contributors' },
    { value: ContributionsView.Chart, icon: 'chart-bar', title: 'contributions.chart' },
  ];

  ngOnInit(): void {
    const { hub, manager, requests } = this;
    manager.givers = this.givers;
    this.clearBodyContentWithoutSkeleton();
    manager.loadPageData();
    requests.listen(this.route.queryParams, (query) => manager.readAddress(query));
    requests.listen(hub.contributionsChangedAnnounced$, () => manager.apply());
    requests.listen(hub.refreshContributionsPageListsAnnounced$, () => manager.loadPageData());
    requests.listen(hub.membersChangeAnnounced$, () => manager.loadView());
  }
}
