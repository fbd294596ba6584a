import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import type { ManageScheduleModel } from '../manage-schedule-model';

/** The event's calendar, and that calendar's limit on how often a person may register. */
@Component({
  selector: 'pn-event-calendar-choice',
  imports: [FormsModule, IconComponent, NumericComponent, SelectComponent, SlideToggleComponent, TranslatePipe],
  templateUrl: './event-calendar-choice.component.html',
  styleUrl: './section.scss',
  styles: `
    .dot {
      display: inline-block;
      width: 0.75em;
      height: 0.75em;
      margin-inline-end: var(--space-2);
      border-radius: var(--corner-full);
    }

    pn-select {
      flex: 0 1 20rem;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventCalendarChoiceComponent {
  @Input({ required: true }) model!: ManageScheduleModel;
  /** A calendar was added, changed or deleted. */
  @Output() readonly calendarsChange = new EventEmitter<void>();
  protected readonly bind = { key: 'Id', value: 'Name' };
  protected readonly rights = inject(PermissionService).holders;
  private readonly dialogs = inject(DialogService);

  manageCalendarTypes(): void {
    const data = { url: '', preventDeleteCalId: this.model.originalCalendarId, callBack: () => this.calendarsChange.emit() };
    void this.dialogs.openFeatureDialog('calendars', data, 'md');
  }
}
