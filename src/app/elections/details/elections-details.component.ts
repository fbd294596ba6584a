import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { first, type Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import type { KeyValue } from '@app/core/data/key-value';
import { EntityChangeType } from '@app/core/enums/church.enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ElectionService } from '../election.service';
import type { ElectionDetailsVm, ElectionExportFilter } from '../records/election';
import { ElectionStagesComponent } from '../stages/election-stages.component';
import { CandidateMembersComponent } from './candidate-members.component';
import { ElectionFinalResultComponent } from './election-final-result.component';
import { NominatedMembersComponent } from './nominated-members.component';

/** One election in one church, as the staff follow it. */
@Component({
  imports: [
    CandidateMembersComponent,
    ElectionFinalResultComponent,
    ElectionStagesComponent,
    FormsModule,
    IconComponent,
    MobileActionDirective,
    NominatedMembersComponent,
    PageHeaderComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './elections-details.component.html',
  styleUrl: './elections-details.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionsDetailsComponent extends BaseComponent implements OnInit {
  protected readonly model = {
    electionId: Number(inject(ActivatedRoute).snapshot.params['id']),
    isAdminOrOwnerOnRoot:
      !!inject(Globals).currentUserSettingsVm?.IsRootService && inject(MemberSecurityService).isAdminOrOwner(),
    electionChurches: [] as KeyValue<number, string>[],
    selectedChurchId: null as number | null,
    electionDetailsVm: {
      ElectionName: '',
      ElectionDatesVm: {},
      Nominations: [],
      Candidates: [],
      FinalResult: [],
    } as ElectionDetailsVm,
    isDataLoaded: false,
  };

  protected readonly rights = inject(PermissionService).holders.elections;
  protected readonly service = inject(ElectionService);
  private readonly modals = inject(PnModalService);
  private readonly hub = inject(ModalCommunication);
  private readonly history = inject(Location);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly navigation = inject(PnNavigation);
  private readonly page = inject<Window & { updateFilterMenu?: () => void }>(WINDOW);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loading?: Subscription;

  protected get exportFilter(): ElectionExportFilter {
    return { ElectionId: this.model.electionId, ChurchServiceId: this.model.selectedChurchId };
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.load();
    this.requests.listen(this.hub.electionsChangedAnnounced$, ({ action }) => {
      if (action !== EntityChangeType.Delete) return this.load();
      this.requests.listen(this.hub.modalClosingFinishedAnnounced$.pipe(first()), () => this.back());
    });
  }

  protected chooseChurch(id: number | null): void {
    this.model.selectedChurchId = id;
    this.loadDetails();
  }

  protected edit(): void {
    this.modals.openModal(`${Actions.Elections.manageElection}/${this.model.electionId}`);
  }

  protected back(): void {
    if (this.previousRoute.getPreviousUrl()) this.history.back();
    else void this.navigation.navigateByUrl(Actions.Elections.listElections);
  }

  private load(): void {
    if (this.model.isAdminOrOwnerOnRoot) this.loadChurches();
    else this.loadDetails();
  }

  private loadChurches(): void {
    this.requests.load(this.service.getElectionChurches(this.model.electionId), (churches) => {
      if (!churches) return;
      this.model.electionChurches = churches;
      const chosen = churches.find(({ Key }) => Key === this.model.selectedChurchId) ?? churches[0];
      this.chooseChurch(chosen?.Key ?? null);
      if (churches.length) this.page.updateFilterMenu?.();
    });
  }

  private loadDetails(): void {
    const { model } = this;
    this.loading?.unsubscribe();
    this.loading = this.requests.load(this.service.getElectionDetails(model.electionId, model.selectedChurchId), (details) => {
      if (!details) return;
      model.electionDetailsVm = details;
      model.isDataLoaded = true;
    });
  }
}
