import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import type { ManageScheduleModel } from '../manage-schedule-model';

/** How many may register, until when they may cancel, and whether guests may. */
@Component({
  selector: 'pn-event-registration',
  imports: [FormsModule, MatCheckbox, MatSlideToggle, NumericComponent, TranslatePipe],
  templateUrl: './event-registration.component.html',
  styleUrl: './section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventRegistrationComponent {
  @Input({ required: true }) model!: ManageScheduleModel;

  isCancelDisabledChanged(): void {
    const { eventVm } = this.model;
    eventVm.CancelLimitPeriod = eventVm.IsCancelDisabled ? 1 : null;
  }
}
