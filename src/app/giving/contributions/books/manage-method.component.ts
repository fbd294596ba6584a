import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { ContributionsService } from '../contributions.service';
import { type ContributionMethodDto } from '../records/bookkeeping';
import { RecordDialogComponent } from './record-dialog.component';

/** Its data is the method's id, or 0; it closes with true after a save. */
@Component({
  imports: [FieldLabelComponent, FormsModule, MatInputModule, RecordDialogComponent, TranslatePipe],
  template: `<pn-record-dialog
    [titleKey]="data ? 'contributions.editMethod' : 'contributions.addMethod'"
    [isBusy]="requests.isSaving"
    (save)="name.control.markAsTouched(); name.valid && save()"
    (dismiss)="closeDialog()"
  >
    <div>
      <lbl for="method-name" [required]="true" [label]="'contributions.methodName' | translate" />
      <mat-form-field class="w-100" subscriptSizing="dynamic">
        <input
          #name="ngModel"
          matInput
          id="method-name"
          dir="auto"
          required
          pattern=".*[^ ].*"
          maxlength="100"
          [(ngModel)]="method.Name"
        />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
    </div>
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageMethodComponent extends OperationDialog<number> {
  protected method: ContributionMethodDto = { Id: 0, Name: '', IsSystem: false, MethodType: 0 };
  private readonly service = inject(ContributionsService);

  constructor() {
    super();
    const show = (method?: ContributionMethodDto | null) => (method ? (this.method = method) : this.closeDialog());
    if (this.data) this.requests.loadRecord(this.service.editMethod(this.data), show);
  }

  protected save(): void {
    this.perform(this.service.saveMethod({ ...this.method, Name: this.method.Name.trim() }), () => this.closeDialog(true));
  }
}
