import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, OnChanges, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { PnDateTimePipe, PnTimePipe } from '@app/shared/pipes';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { TABLE } from '@app/shared/table/table';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { EditedSession } from '../edited-event';

/** The event's sessions, with the ways to add, edit and delete one. */
@Component({
  selector: 'pn-event-sessions',
  imports: [
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    NgTemplateOutlet,
    PnDateTimePipe,
    PnTimePipe,
    RowMenuButtonComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './event-sessions.component.html',
  styleUrl: './section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventSessionsComponent implements OnChanges {
  @Input({ required: true }) sessions: EditedSession[] = [];
  @Input() isEventMultiDates = false;
  @Output() readonly add = new EventEmitter<void>();
  @Output() readonly edit = new EventEmitter<EditedSession>();
  @Output() readonly delete = new EventEmitter<EditedSession>();

  protected readonly pageSize = 20;
  protected readonly rights = inject(PermissionService).holders;
  /** Unsaved sessions all have the id 0, so the rows go by their position. */
  protected dataSource?: GridDataSource<{ position: number; session: EditedSession }>;

  ngOnChanges(): void {
    const Data = this.sessions.map((session, position) => ({ position, session }));
    this.dataSource = { Data, Total: Data.length, ServerPaging: false };
  }
}
