import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, OnInit, output } from '@angular/core';
import { FormGroupDirective, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Validators } from '@app/shared/forms/validators';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpActionVm } from '../records/follow-up-records';

/** The name of a new action, or a new name for one. */
@Component({
  selector: 'pn-add-edit-follow-up-action',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `<form #sent="ngForm" class="d-flex align-items-start gap-2" [formGroup]="form" (ngSubmit)="saveAction(sent)">
      <mat-form-field class="flex-fill" subscriptSizing="dynamic">
        <input
          matInput
          formControlName="Name"
          autocomplete="off"
          [placeholder]="'common.name' | translate"
          [attr.aria-label]="'common.name' | translate"
          (input)="isNameExist = false"
        />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <button type="submit" class="btn btn-primary" [disabled]="requests.isSaving">{{ 'common.save' | translate }}</button>
      @if (editFollowUpAction()) {
        <button type="button" class="btn btn-link" (click)="cancelEdit.emit()">{{ 'common.cancel' | translate }}</button>
      }
    </form>
    @if (isNameExist) {
      <div class="text-red mt-1" role="alert">{{ 'calendar.nameIsExist' | translate }}</div>
    }`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddEditFollowUpActionComponent implements OnInit {
  /** Without it an action is added. */
  readonly editFollowUpAction = input<FollowUpActionVm>();
  /** The whole new list. */
  readonly addUpdateFollowupCallback = output<FollowUpActionVm[]>();
  readonly cancelEdit = output();

  protected isNameExist = false;
  protected readonly form = inject(NonNullableFormBuilder).group({ Id: 0, Name: ['', Validators.requiredValidators] });
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(FollowUpService);

  ngOnInit(): void {
    this.form.patchValue(this.editFollowUpAction() ?? {});
  }

  protected saveAction(sent: FormGroupDirective): void {
    this.isNameExist = false;
    if (!this.form.valid) return;
    const { Id, Name } = this.form.getRawValue();
    const action = { Id, Name: Name.trim() };
    this.requests.load(this.service.isFollowUpActionNameExist(action), (isTaken) => {
      this.isNameExist = isTaken;
      if (isTaken) return;
      this.requests.save(
        Id ? this.service.updateFollowUpAction(action) : this.service.createFollowUpAction(action),
        ({ ResultData }) => {
          sent.resetForm();
          this.addUpdateFollowupCallback.emit(ResultData);
        },
      );
    });
  }
}
