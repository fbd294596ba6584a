import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
} from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import type { TableComponent } from '@app/shared/table/table.component';
import { BulkActionsManager } from './bulk-actions.manager';
import type { BulkEntry } from './bulk-entries';
import { MemberListType } from './member-list-type';
import type { MembersGridVm } from './members-grid';

/** Does something with the selected people of a list, or with everybody in it. */
@Component({
  selector: 'pn-members-bulk-actions',
  imports: [BulkButtonComponent, IconComponent, MatMenuModule, TranslatePipe],
  templateUrl: './bulk-actions.component.html',
  styleUrl: './bulk-actions.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BulkActionsComponent implements OnChanges {
  /** Somebody is selected. */
  @Input() displayBulkAction = false;
  @Input() selectedMembersCount = 0;
  @Input() usedFilter?: object | null;
  @Input({ required: true }) table!: Pick<TableComponent, 'selectedRows' | 'clientSelectedRows' | 'toggleSelectedRow'>;
  @Input({ required: true }) actionsServiceUrl!: string;
  @Input() membersGridVm?: MembersGridVm;
  @Input({ required: true }) memberType!: MemberListType;
  @Input() displayMapPeople = false;
  /** The export is a spreadsheet, without any question. */
  @Input() allowExportExcelOnly = false;
  @Input() hideExport = false;
  @Input() showInvitation = false;
  /** Adding to groups passes contacts over, and the dialog says so. */
  @Input() displayMembersOnlyMsg = false;
  /** Messages go to the people themselves, never to their parents or children. */
  @Input() hideCommunicateWithFilter = false;
  @Input() isGroupPage = false;

  /** The host lists again without its selection, from the first page if true. */
  @Output() readonly reloadGrid = new EventEmitter<boolean>();
  @Output() readonly clearSelection = new EventEmitter<void>();
  @Output() readonly refreshTotalMembers = new EventEmitter<number>();
  @Output() readonly hasBulkActionsItems = new EventEmitter<boolean>();

  private readonly manager = new BulkActionsManager(this, inject(DestroyRef));
  readonly model = this.manager.initModel();

  ngOnChanges({ membersGridVm }: SimpleChanges): void {
    if (membersGridVm && this.membersGridVm) this.manager.offerEntries(this.membersGridVm);
  }

  run(entry: BulkEntry): void {
    entry.run(this.manager);
  }
}
