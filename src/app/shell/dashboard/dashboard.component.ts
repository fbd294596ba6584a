import { AfterViewInit, ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatMenuModule } from '@angular/material/menu';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { merge } from 'rxjs';
import { Actions, AppURLs } from '@app/core/constants/actions';
import { Menu } from '@app/core/constants/menu';
import { MenuService } from '@app/core/menu/menu.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import type { MenuItem } from '@app/core/state/user-settings';
import { seenOnAnotherDay } from '@app/core/utilities/seen-on-another-day';
import { InstanceCardComponent } from '@app/events/screens';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { TourGuideService } from '../tour/tour-guide.service';
import { openDashboard, showHideWidget } from './dashboard.actions';
import { DashboardManager } from './dashboard.manager';
import { DashboardWidgetVm } from './dashboard.records';
import { dashboardFeature } from './dashboard.state';
import { DashboardCardsLayoutComponent } from './dashboard-cards-layout.component';
import { FollowUpCardComponent } from './follow-up-card.component';

const { DashboardUrl, NotificationsUrl } = AppURLs.CoreUrls;
const FOR_EVERYBODY: readonly string[] = [DashboardUrl, NotificationsUrl];

/** The start page of the staff: the church in figures, whom to look after, and what comes next. */
@Component({
  selector: 'pn-dashboard',
  imports: [
    DashboardCardsLayoutComponent,
    FollowUpCardComponent,
    IconComponent,
    InstanceCardComponent,
    MatMenuModule,
    NoDataResultComponent,
    TranslatePipe,
  ],
  templateUrl: './dashboard.component.html',
  styleUrl: './dashboard.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DashboardComponent implements AfterViewInit {
  private readonly store = inject(Store);
  private readonly globals = inject(Globals);
  private readonly menu = inject(MenuService);
  protected readonly navigation = inject(PnNavigation);
  private readonly tour = inject(TourGuideService);
  private readonly manager = new DashboardManager();
  readonly permission = inject(PermissionService).holders;
  readonly model = this.initModel();

  constructor() {
    this.load();
    this.followChanges(inject(ModalCommunication));
    seenOnAnotherDay()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
  }

  initModel() {
    const user = this.globals.currentUserSettingsVm;
    this.store.dispatch(openDashboard({ owner: `${user?.CurrentLoggedInUserId}/${user?.CurrentChurchServiceId}` }));
    return {
      eventsCardsConfiguration: this.store.selectSignal(dashboardFeature.selectEventsCardsConfiguration),
      instances: this.store.selectSignal(dashboardFeature.selectSchedules),
      widgets: this.store.selectSignal(dashboardFeature.selectWidgets),
      visibleWidgets: this.store.selectSignal(dashboardFeature.selectVisibleWidgets),
      followUpInstances: this.store.selectSignal(dashboardFeature.selectFollowUp),
    };
  }

  ngAfterViewInit(): void {
    this.tour.checkShowTourGuide();
  }

  protected get hasNoWidgets(): boolean {
    return this.model.widgets()?.length === 0;
  }

  /** Where the work of somebody lies for whom the dashboard has nothing. */
  protected get ownPages(): MenuItem[] {
    return this.menu.AllMenuItems.filter(({ Key }) => Key !== Menu.Items.UserSettingsItem)
      .flatMap((item) => (item.Children?.length ? item.Children : item))
      .filter(({ Url }) => Url && !FOR_EVERYBODY.includes(Url));
  }

  done(followUpId: number): void {
    this.manager.done(followUpId);
  }

  redirectToEvents(): void {
    void this.navigation.navigateByUrl(Actions.Core.Event.eventsListPageUrl);
  }

  toggleWidget({ Model: { Widget, IsShown } }: DashboardWidgetVm): void {
    this.store.dispatch(showHideWidget({ payload: [{ Widget, IsShown: !IsShown }] }));
  }

  /** One card always stays. */
  protected isLastVisible({ Model }: DashboardWidgetVm): boolean {
    return Model.IsShown && this.model.visibleWidgets()?.length === 1;
  }

  private load(): void {
    if (this.permission.scheduleDates.read) this.manager.listDashboardSchedules();
    if (this.permission.followUp.canReadWithAnyLevel) this.manager.listThisMonthPendingFollowUps();
    this.manager.getEventsCardsConfigurations();
    this.manager.getWidgets();
  }

  /** Dialogs over the dashboard change what it shows. */
  private followChanges(hub: ModalCommunication): void {
    const events = merge(hub.eventChangeAnnounced$, hub.eventInstancesUpdatedFromDashboardAnnounced$);
    events.pipe(takeUntilDestroyed()).subscribe(() => this.manager.listDashboardSchedules());
    hub.membersChangeAnnounced$.pipe(takeUntilDestroyed()).subscribe(() => this.manager.getWidgets());
    if (!this.permission.followUp.canReadWithAnyLevel) return;
    hub.followUpChangeAnnounced$.pipe(takeUntilDestroyed()).subscribe(() => this.manager.listThisMonthPendingFollowUps());
  }
}
