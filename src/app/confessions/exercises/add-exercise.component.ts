import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, OnInit, output } from '@angular/core';
import { type FormGroupDirective, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Validators } from '@app/shared/forms/validators';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { SpiritualExerciseDto } from '../records/confession-records';
import { AddExerciseService } from './add-exercise.service';

/** Adds a spiritual exercise or, given one, renames it. */
@Component({
  selector: 'pn-manage-exercise',
  imports: [MatFormFieldModule, MatInput, ReactiveFormsModule, TranslatePipe],
  template: `<form #shown="ngForm" class="d-flex align-items-start gap-2" [formGroup]="form" (ngSubmit)="save(shown)">
    <mat-form-field subscriptSizing="dynamic">
      <input
        matInput
        dir="auto"
        maxlength="250"
        autocomplete="off"
        formControlName="Exercise"
        [errorStateMatcher]="afterSubmit"
        [placeholder]="'common.name' | translate"
        [attr.aria-label]="'common.name' | translate"
      />
      <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
    </mat-form-field>
    @if (data()) {
      <button type="button" class="btn btn-link" (click)="cancelEdit.emit()">{{ 'common.cancel' | translate }}</button>
    }
    <button type="submit" class="btn btn-primary" [disabled]="requests.isSaving">{{ 'common.save' | translate }}</button>
  </form>`,
  styles: `
    mat-form-field {
      flex: 1;
      min-width: 0;
    }
    .btn {
      height: calc(var(--control-height) + 0.25rem);
    }
  `,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddExerciseComponent extends BaseComponent implements OnInit {
  readonly data = input<SpiritualExerciseDto>();
  readonly fireRefresh = output();
  readonly cancelEdit = output();

  protected readonly form = inject(NonNullableFormBuilder).group({ Exercise: ['', Validators.requiredValidators] });
  /** Passing through the empty field on the way to the list is no mistake. */
  protected readonly afterSubmit = {
    isErrorState: (_: unknown, form: { submitted: boolean } | null) => !!form?.submitted && this.form.invalid,
  };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(AddExerciseService);

  constructor() {
    super('AddExerciseComponent');
  }

  ngOnInit(): void {
    this.form.setValue({ Exercise: this.data()?.Exercise ?? '' });
  }

  protected save(shown: FormGroupDirective): void {
    if (this.form.invalid) return;
    const [stored, Exercise] = [this.data(), this.form.getRawValue().Exercise.trim()];
    const request = stored
      ? this.service.updateSpiritualExercise({ Id: stored.Id, Exercise, NumberOfMembers: stored.NumberOfMembers })
      : this.service.addSpiritualExercise({ Exercise });
    this.requests.save(request, () => {
      if (!stored) shown.resetForm();
      this.fireRefresh.emit();
    });
  }
}
