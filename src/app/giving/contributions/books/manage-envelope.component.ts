import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, switchMap } from 'rxjs';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { PersonBoxComponent } from '@app/shared/person-box/person-box.component';
import { ContributionsService } from '../contributions.service';
import { RecordDialogComponent } from './record-dialog.component';

/** Gives a person an envelope number, and closes with that number. */
@Component({
  imports: [
    DecimalFieldDirective,
    FieldLabelComponent,
    MatInputModule,
    PersonBoxComponent,
    ReactiveFormsModule,
    RecordDialogComponent,
    TranslatePipe,
  ],
  template: `<pn-record-dialog
    titleKey="contributions.addEnvelope"
    [isBusy]="requests.isSaving"
    (save)="save()"
    (dismiss)="closeDialog()"
  >
    <div>
      <lbl for="envelope" [required]="true" [label]="'contributions.envelopeNumber' | translate" />
      <mat-form-field class="w-100" subscriptSizing="dynamic">
        <input matInput id="envelope" pnDecimal inputmode="numeric" required [formControl]="number" (blur)="checkNumber()" />
        <mat-error>{{
          (number.hasError('envelopeNumberTaken') ? 'contributions.envelopNumberAlreadyUsed' : 'validationsMsg.required')
            | translate
        }}</mat-error>
      </mat-form-field>
    </div>
    <pn-person-box
      labelKey="common.name"
      [required]="true"
      [errorKey]="isSubmitted && !memberId ? 'validationsMsg.required' : ''"
      [(memberId)]="memberId"
    />
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageEnvelopeComponent extends OperationDialog<{ envelopeNumber: number } | null> {
  protected readonly number = new FormControl(this.data?.envelopeNumber ?? null, Validators.min(1));
  protected memberId: number | null | undefined = null;
  protected isSubmitted = false;
  private readonly service = inject(ContributionsService);

  protected checkNumber(): void {
    const { value, valid } = this.number;
    if (!value || !valid) return;
    this.requests.ask(this.service.envelopeNumberAvailable(value), ({ ResultData: isTaken }) => {
      if (isTaken && this.number.value === value) this.refuse();
    });
  }

  private refuse() {
    this.number.setErrors({ envelopeNumberTaken: true });
    return EMPTY;
  }

  protected save(): void {
    const { value: EnvelopeNumber, valid } = this.number;
    this.isSubmitted = true;
    this.number.markAsTouched();
    if (!valid || !EnvelopeNumber || !this.memberId) return;
    const envelope = { MemberId: this.memberId, EnvelopeNumber };
    const saved = this.service
      .envelopeNumberAvailable(EnvelopeNumber)
      .pipe(switchMap(({ ResultData: isTaken }) => (isTaken ? this.refuse() : this.service.saveEnvelope(envelope))));
    this.perform(saved, () => this.closeDialog(EnvelopeNumber));
  }
}
