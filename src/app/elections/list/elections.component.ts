import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { EntityChangeType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { ElectionService } from '../election.service';
import type { ElectionListItemDto, ElectionStatusChange } from '../records/election';
import { ListElectionsComponent } from './list-elections.component';

/** The account's elections. */
@Component({
  imports: [FabBtnDirective, IconComponent, ListElectionsComponent, MobileActionDirective, NoDataResultComponent, TranslatePipe],
  templateUrl: './elections.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionsComponent extends BaseComponent implements OnInit {
  protected readonly model = {
    electionsDataSource: { Data: [], Total: 0, ServerPaging: false } as GridDataSource<ElectionListItemDto>,
    isDataLoaded: false,
  };

  protected readonly rights = inject(PermissionService).holders.elections;
  protected readonly service = inject(ElectionService);
  private readonly modals = inject(PnModalService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.load(this.service.listElections(), (rows) => this.show(rows ?? []));
    this.requests.listen(this.hub.electionsChangedAnnounced$, ({ action, updatedElections, electionId, status }) => {
      if (action === EntityChangeType.AddOrUpdate) this.show(updatedElections ?? []);
      if (action === EntityChangeType.Delete) this.showWithout(electionId!);
      if (action === EntityChangeType.ChangeStatus) this.showStatus({ Id: electionId!, Status: status! });
    });
  }

  /** 0 is a new election. */
  protected edit(id: number): void {
    this.modals.openModal(`${Actions.Elections.manageElection}/${id}`);
  }

  protected changeStatus(change: ElectionStatusChange): void {
    this.requests.save(this.service.changeElectionStatus(change), () => this.showStatus(change), { alongside: true });
  }

  protected delete(id: number): void {
    this.requests.save(this.service.deleteElection(id), () => this.showWithout(id), { alongside: true });
  }

  private showStatus({ Id, Status }: ElectionStatusChange): void {
    this.show((this.model.electionsDataSource.Data ?? []).map((row) => (row.Id === Id ? { ...row, Status } : row)));
  }

  private showWithout(id: number): void {
    this.show((this.model.electionsDataSource.Data ?? []).filter(({ Id }) => Id !== id));
  }

  private show(Data: ElectionListItemDto[]): void {
    this.model.electionsDataSource = { Data, Total: Data.length, ServerPaging: false };
    this.model.isDataLoaded = true;
  }
}
