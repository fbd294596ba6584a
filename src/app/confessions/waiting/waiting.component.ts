import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { ConfessionWaitingType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { PermissionService } from '@app/core/permissions/permission.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { FabChildDirective } from '@app/shared/floating-action/fab-child.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PnDatePipe, PnDateTimePipe, PnTimePipe } from '@app/shared/pipes';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { TABLE } from '@app/shared/table/table';
import type { GridDataSource } from '@app/shared/table/table-records';
import { newConfessionAddress } from '../editor/editor-address';
import { type ConfessionWaitingRowDto, WaitingListFilter } from '../records/waiting-records';
import { WaitingManager } from './waiting.manager';

const { createConfessionWaitingUrl, editConfessionWaitingUrl } = Actions.Confession.confessionsWaiting;

/** The queue of people who wait to confess. It follows what other devices do to it. */
@Component({
  selector: 'pn-confession-waiting',
  imports: [
    FabBtnDirective,
    FabChildDirective,
    IconComponent,
    MatMenuModule,
    MemberInfoComponent,
    NgTemplateOutlet,
    PnDatePipe,
    PnDateTimePipe,
    PnTimePipe,
    RowMenuButtonComponent,
    SegmentComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './waiting.component.html',
  styleUrl: './waiting.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WaitingComponent extends BaseComponent implements OnInit {
  readonly model = {
    confessionWaitingType: ConfessionWaitingType,
    selectedFilter: (Number(inject(ActivatedRoute).snapshot.queryParams['selectedFilter']) ||
      WaitingListFilter.All) as WaitingListFilter,
    segments: [
      { value: WaitingListFilter.All, title: 'common.all' },
      { value: WaitingListFilter.Attendants, title: 'confessionsWaitingPage.confessionsWaitingGrid.arrived' },
    ],
    tableDataSource: undefined as GridDataSource<ConfessionWaitingRowDto> | undefined,
  };
  protected readonly rights = inject(PermissionService).holders;
  protected readonly pressCount = pressCount;
  protected readonly manager = new WaitingManager(this);
  private readonly modals = inject(PnModalService);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.manager.start();
  }

  protected onwaitingListFilterChanged(value: WaitingListFilter): void {
    this.model.selectedFilter = value;
    this.manager.listConfessionWaiting();
  }

  protected addConfessionsWaiting(type: ConfessionWaitingType): void {
    this.modals.openModal(`${createConfessionWaitingUrl}?wType=${type}`);
  }

  protected editConfessionsWaiting({ Id }: ConfessionWaitingRowDto): void {
    this.modals.openModal(`${editConfessionWaitingUrl}/${Id}`);
  }

  protected addConfession({ MemberId }: ConfessionWaitingRowDto): void {
    this.modals.openModal(newConfessionAddress(MemberId));
  }

  protected canConfess(row: ConfessionWaitingRowDto): boolean {
    return this.rights.confessions.add && !!row.MemberId;
  }

  protected canArrive(row: ConfessionWaitingRowDto): boolean {
    return this.rights.waitingList.edit && !row.CommingDateTime;
  }
}
