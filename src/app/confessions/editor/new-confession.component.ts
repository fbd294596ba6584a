import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { PersonBoxComponent } from '@app/shared/person-box/person-box.component';
import type { MemberLastConfessionInfoDto } from '../records/confession-records';
import { NewConfessionManager } from './new-confession.manager';

type Day = Date | string | null;

/** Records a confession, starting from the person's latest one, or changes a recorded one. */
@Component({
  imports: [
    DatePickerComponent,
    DialogActionsComponent,
    FieldLabelComponent,
    FormsModule,
    MatFormFieldModule,
    MatInput,
    ModalTemplateComponent,
    MultiSelectComponent,
    PersonBoxComponent,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  templateUrl: './new-confession.component.html',
  styleUrl: './new-confession.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NewConfessionComponent implements ModalPage {
  private readonly dateUtility = inject(DateUtility);
  readonly model = {
    confession: {
      MemberId: null as number | null,
      ConfessionDate: new Date() as Day,
      Notes: null as string | null,
      SelectedSpiritualExerciseIds: [] as number[],
      NextConfessionDate: null as Day,
    },
    memberConfessionInformationVm: null as MemberLastConfessionInfoDto | null,
    confessionId: 0,
    isEditMode: false,
    isSubmitted: false,
    disableMemberName: false,
    dateOfTomorrow: this.dateUtility.addDaysToDate(1),
    listSpiritualExercises: Actions.Confession.Confessions.listSpiritualExercises,
  };
  protected readonly rights = inject(PermissionService).holders;
  protected readonly manager = new NewConfessionManager(this);

  setUrl(url: string): void {
    this.manager.open(url);
  }

  closeDialog(): void {}

  protected addUpdateConfession(): void {
    this.model.isSubmitted = true;
    this.manager.addUpdateConfession();
  }

  protected missing(value: unknown): string {
    return this.model.isSubmitted && !value ? 'validationsMsg.required' : '';
  }
}
