/*
 * Wraps the shared name form so that one component serves both creating and renaming. The form
 * calls the save function it is handed, and its saved and cancelled events are passed on to the
 * parent, which decides what follows.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { RequestOptions } from '@app/core/data/base-api.service';
import { NameFormComponent } from '@app/shared/named-labels/name-form.component';
import type { SpiritualExerciseDto } from '../records/confession-records';
import { AddExerciseService } from './add-exercise.service';

/** Adds a spiritual exercise or, given one, renames it. */
@Component({
  selector: 'pn-manage-exercise',
  imports: [NameFormComponent],
  template: `<pn-name-form
    [name]="data()?.Exercise"
    [maxLength]="250"
    [save]="save"
    (saved)="fireRefresh.emit()"
    (cancelled)="cancelEdit.emit()"
  />`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddExerciseComponent {
  readonly data = input<SpiritualExerciseDto>();
  readonly fireRefresh = output();
  readonly cancelEdit = output();

  private readonly service = inject(AddExerciseService);

  /**
   * An arrow property keeps `this` when the form calls it. NumberOfMembers goes back unchanged
   * because the DTO requires it.
   */
  protected readonly save = (Exercise: string, options?: RequestOptions) => {
    const stored = this.data();
    return stored
      ? this.service.updateSpiritualExercise({ Id: stored.Id, Exercise, NumberOfMembers: stored.NumberOfMembers })
      : this.service.addSpiritualExercise({ Exercise }, options);
  };
}
