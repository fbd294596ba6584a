import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { IconAsImageComponent } from '@app/shared/icon-as-image/icon-as-image.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import type { MemberGroupVm } from './member-group-vm';
import { MemberGroupsService } from './member-groups.service';

enum MemberGroupsTab {
  all = 1,
  myGroups = 2,
}

/** The groups that the church shows to its members. */
@Component({
  selector: 'pn-member-groups',
  imports: [
    IconAsImageComponent,
    NoDataResultComponent,
    PortionsDirective,
    SearchComponent,
    SegmentComponent,
    SrcDirective,
    TranslatePipe,
  ],
  template: `
    <div class="top">
      <pn-search [placeholder]="'common.search' | translate" (filterText)="getGroups({ searchText: $event })" />
      <pn-segment [data]="tabs" (change)="getGroups({ activeTab: $event })" />
    </div>
    <div class="cards">
      @for (group of model.groups?.slice(0, portions.end()); track group.Id) {
        <article class="pn-card">
          <header>
            @if (group.ImageUrl) {
              <img alt="" loading="lazy" [pnSrc]="group.ImageUrl" />
            } @else {
              <pn-icon-as-image />
            }
            <h2>
              <bdi>{{ group.Name }}</bdi>
            </h2>
          </header>
          <p [class.none]="!group.Description">{{ group.Description || ('common.noDescriptionFound' | translate) }}</p>
        </article>
      }
    </div>
    <div #portions="portions" [pnPortions]="model.groups?.length ?? 0"></div>
    @if (model.groups?.length === 0) {
      <no-data-result class="pn-card" />
    }
  `,
  styleUrl: './member-groups.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PnMemberGroupsComponent {
  readonly model = { searchText: '', activeTab: MemberGroupsTab.all, groups: null as MemberGroupVm[] | null };
  protected readonly tabs = [
    { value: MemberGroupsTab.all, title: 'common.all' },
    { value: MemberGroupsTab.myGroups, title: 'groupPage.myGroups' },
  ];
  private readonly service = inject(MemberGroupsService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loading?: Subscription;

  constructor() {
    this.getGroups();
  }

  protected getGroups(change: Partial<typeof this.model> = {}): void {
    const { searchText, activeTab } = Object.assign(this.model, change);
    const request = this.service.list({ MyGroupsOnly: activeTab === MemberGroupsTab.myGroups, SearchText: searchText });
    this.loading?.unsubscribe();
    this.loading = this.requests.load(request, (groups) => (this.model.groups = groups ?? []));
  }
}
