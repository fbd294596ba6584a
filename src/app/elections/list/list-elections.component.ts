import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Grid } from '@app/core/constants/limits';
import { ElectionStatus } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { TABLE } from '@app/shared/table/table';
import type { GridDataSource } from '@app/shared/table/table-records';
import { STATUS_KEYS, statusSwitchOf } from '../election-status';
import type { ElectionListItemDto, ElectionStatusChange } from '../records/election';

/** The table of elections with its row menu; the page does what is chosen there. */
@Component({
  selector: 'pn-list-elections',
  imports: [IconComponent, LabelValuePairComponent, MatMenuModule, NgTemplateOutlet, PnDatePipe, TABLE, TranslatePipe],
  templateUrl: './list-elections.component.html',
  styleUrl: './list-elections.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListElectionsComponent {
  @Input({ required: true }) dataSource!: GridDataSource<ElectionListItemDto>;
  @Output() readonly edit = new EventEmitter<number>();
  @Output() readonly statistics = new EventEmitter<number>();
  @Output() readonly changeStatus = new EventEmitter<ElectionStatusChange>();
  /** After the user has confirmed. */
  @Output() readonly delete = new EventEmitter<number>();

  protected readonly pageSize = Grid.defaultPageSizeGridDesktop;
  protected readonly electionStatusList = ElectionStatus;
  protected readonly statusSwitchOf = statusSwitchOf;
  protected readonly rights = inject(PermissionService).holders.elections;
  private readonly navigation = inject(PnNavigation);
  private readonly dialogs = inject(DialogService);

  protected statusKey({ Status }: ElectionListItemDto): string {
    return STATUS_KEYS[Status];
  }

  protected open(id: number): void {
    void this.navigation.navigateByUrl(`${Actions.Elections.listElections}/${id}`);
  }

  protected confirmDelete(id: number): void {
    this.dialogs.openDefaultConfirmMsg({ msgKey: 'elections.confirmDeleteElection' }, (isConfirmed) => {
      if (isConfirmed) this.delete.emit(id);
    });
  }
}
