import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output } from '@angular/core';
import { NameFormComponent } from '@app/shared/named-labels/name-form.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { SpiritualExerciseDto } from '../records/confession-records';
import { AddExerciseService } from './add-exercise.service';

/** Adds a spiritual exercise or, given one, renames it. */
@Component({
  selector: 'pn-manage-exercise',
  imports: [NameFormComponent],
  template: `<pn-name-form
    #form
    [name]="data()?.Exercise"
    [maxLength]="250"
    [isSaving]="requests.isSaving"
    (named)="save($event.trim(), form)"
    (cancelled)="cancelEdit.emit()"
  />`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddExerciseComponent {
  readonly data = input<SpiritualExerciseDto>();
  readonly fireRefresh = output();
  readonly cancelEdit = output();

  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(AddExerciseService);

  protected save(Exercise: string, form: NameFormComponent): void {
    const stored = this.data();
    const request = stored
      ? this.service.updateSpiritualExercise({ Id: stored.Id, Exercise, NumberOfMembers: stored.NumberOfMembers })
      : this.service.addSpiritualExercise({ Exercise });
    this.requests.save(request, () => {
      if (!stored) form.clear();
      this.fireRefresh.emit();
    });
  }
}
