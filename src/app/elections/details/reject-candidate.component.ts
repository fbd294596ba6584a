/*
 * Asks for the reason why a candidate is rejected and sends the status change. The constructor
 * builds a form from the dialog's data, in which the reason is the one field the user sees. The
 * remove button lies outside the form element, so it asks the form to submit, and that submit runs
 * remove. A valid form goes to the election service, and the same change becomes the result of the
 * dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { CandidateStatus } from '@app/core/enums/enums';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ElectionService } from '../election.service';
import type { CandidateStatusChange } from '../records/election';

/**
 * candidateId goes into the request; memberName serves as the title of the dialog.
 */
export interface RejectCandidateData {
  candidateId: number;
  memberName: string;
}

/** The committee removes a candidate, and says why. */
@Component({
  imports: [MatInputModule, MobileActionDirective, ModalTemplateComponent, ReactiveFormsModule, TranslatePipe],
  providers: [FormModel],
  template: `<pn-modalTemplate>
    <bdi title>{{ data.memberName }}</bdi>
    <form #form content novalidate class="pt-2" [formGroup]="fields.form" (ngSubmit)="remove()">
      <mat-form-field class="w-100" floatLabel="always" subscriptSizing="dynamic">
        <mat-label>{{ 'elections.reason' | translate }}</mat-label>
        <textarea matInput cdkFocusInitial formControlName="RejectionReason" rows="7" dir="auto" maxlength="2000"></textarea>
        @if (fields.controls('RejectionReason').hasError('required')) {
          <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
        }
      </mat-form-field>
    </form>
    <button
      actions
      type="button"
      class="btn btn-danger"
      mobileAction="remove"
      [disabled]="requests.isSaving"
      (click)="form.requestSubmit()"
    >
      {{ 'common.remove' | translate }}
    </button>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RejectCandidateComponent extends OperationDialog<RejectCandidateData> {
  /**
   * FormModel is provided by this component, so each opened dialog starts with a form of its own.
   */
  protected readonly fields = inject<FormModel<CandidateStatusChange>>(FormModel);
  private readonly service = inject(ElectionService);

  constructor() {
    super();
    // The id and the status have no input in the template. They are put into the form so that its
    // value is already the complete request.
    this.fields.createForm({ CandidateId: this.data.candidateId, Status: CandidateStatus.Reject, RejectionReason: '' });
    this.fields.updateValidators('RejectionReason', Validators.requiredValidators);
  }

  protected remove(): void {
    // An empty reason stops here. The submit has by then marked the form as submitted, which lets
    // the field show its required message.
    if (!this.fields.isValid) return;
    // Read once, so that the caller is given exactly what was sent.
    const change = this.fields.value;
    this.perform(this.service.changeCandidateStatus(change), () => this.closeDialog(change));
  }
}
