import { NgComponentOutlet } from '@angular/common';
import { AfterViewInit, ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, type Type } from '@angular/core';
import { MatTabLink, MatTabNav, MatTabNavPanel } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { emptyMember, MemberDashboardService, type MemberDashboardVm, MemberUtilityService } from '@app/people';
import { MemberDataComponent } from '@app/people/screens';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { ChangeAction } from '@app/shared/dialogs/member-change-event';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { RecordInfoComponent } from '@app/shared/record-info/record-info.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { DashboardActionsComponent } from './dashboard-actions.component';
import {
  DASHBOARD_TABS,
  type DashboardTab,
  type DashboardTabLabel,
  DETAILS_TAB,
  TAB_LABELS,
  type TabHead,
} from './dashboard-tabs';
import type { OpenDashboard } from './open-dashboard';

interface OpenedTab {
  label: DashboardTabLabel;
  tab: DashboardTab;
  /** Missing while its code is on its way. */
  component?: Type<unknown>;
}

/** Everything about one person, a tab for each area. In the member area it shows the details alone. */
@Component({
  selector: 'pn-member-dashboard',
  imports: [
    DashboardActionsComponent,
    IconComponent,
    MatTabLink,
    MatTabNav,
    MatTabNavPanel,
    MemberDataComponent,
    ModalTemplateComponent,
    NgComponentOutlet,
    RecordInfoComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './member-dashboard.component.html',
  styleUrl: './member-dashboard.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberDashboardComponent implements ModalPage, OpenDashboard, OnInit, AfterViewInit {
  readonly model = {
    currentUrl: '',
    memberModalVM: null as MemberDashboardVm | null,
    member: emptyMember(),
    customFieldsSections: [] as FieldConfig[],
    isHaveNoAccessToMember: false,
    selectedTab: 'PersonalDetails' as DashboardTabLabel,
    openedTabs: [] as OpenedTab[],
  };

  protected readonly isMemberAccess = inject(Globals).memberAccess;
  private readonly url = inject(UrlUtility);
  private readonly rights = inject(PermissionService).holders;
  private readonly service = inject(MemberDashboardService);
  private readonly memberUtility = inject(MemberUtilityService);
  private readonly memberSecurity = inject(MemberSecurityService);
  private readonly signals = inject(EventEmitterService).listeners.memberDashboard;
  private readonly hub = inject(ModalCommunication);
  private readonly destroyRef = inject(DestroyRef);
  private readonly requests = new ScreenRequests(this.destroyRef);

  get isClosed(): boolean {
    return this.destroyRef.destroyed;
  }

  protected get presentTabs(): DashboardTabLabel[] {
    return TAB_LABELS.filter((label) => label === 'PersonalDetails' || DASHBOARD_TABS[label]?.isPresent(this.rights));
  }

  closeDialog(): void {}
  closeDialogWithoutChangeUrl(): void {}

  setUrl(url: string): void {
    this.model.currentUrl = url;
  }

  ngOnInit(): void {
    const id = this.url.getIdInQueryString(this.model.currentUrl.split('?')[0]) || 0;
    this.requests.loadRecord(this.service.getMemberDashboard(id), (record) => {
      this.show(record);
      this.signals.dataLoaded$.emit(this);
    });
    this.requests.listen(this.hub.memberHomeChurchChangedAnnounced$, () =>
      this.requests.ask(this.service.getMemberDashboard(id), (record) =>
        record?.Model?.Id ? this.show(record) : this.leave(id),
      ),
    );
  }

  ngAfterViewInit(): void {
    // Listeners may choose a tab, which must not happen in the middle of drawing.
    queueMicrotask(() => this.signals.opened$.emit(this));
  }

  openTab(label: DashboardTabLabel): void {
    const { model } = this;
    model.selectedTab = this.presentTabs.includes(label) ? label : 'PersonalDetails';
    const tab = DASHBOARD_TABS[model.selectedTab];
    if (!tab || model.openedTabs.some((opened) => opened.label === label)) return;
    const opened: OpenedTab = { label, tab };
    model.openedTabs.push(opened);
    void tab
      .load()
      .then((component) => (opened.component = component))
      // Code that didn't come is asked for again at the next click.
      .finally(() => (model.openedTabs = model.openedTabs.filter((one) => one !== opened || one.component)));
  }

  protected headOf(label: DashboardTabLabel): TabHead {
    return DASHBOARD_TABS[label] ?? DETAILS_TAB;
  }

  /** Whoever went to another church may no longer be seen from this one. */
  private leave(memberId: number): void {
    this.hub.announceMembersChanged({ action: ChangeAction.Delete, result: null, memberId, isQuickAdd: false });
    this.closeDialog();
  }

  private show(record: MemberDashboardVm | null): void {
    const { model } = this;
    model.isHaveNoAccessToMember = !record?.Model?.Id;
    if (!record?.Model?.Id) return;
    model.memberModalVM = record;
    model.member = record.Model;
    model.customFieldsSections = this.memberUtility.prepareCustomFields(
      record,
      this.memberSecurity.getMemberRoleFieldsConfigurations(),
    );
  }
}
