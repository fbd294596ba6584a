import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ContributionsService } from '../contributions.service';
import { type FundDto } from '../records/bookkeeping';
import { RecordDialogComponent } from './record-dialog.component';

@Component({
  imports: [FieldLabelComponent, FormsModule, MatInputModule, MatSlideToggle, RecordDialogComponent, TranslatePipe],
  template: `<pn-record-dialog
    [titleKey]="fundId ? 'contributions.editFund' : 'contributions.addFund'"
    [isBusy]="requests.isSaving"
    (save)="name.control.markAsTouched(); name.valid && save()"
    (dismiss)="closeDialog()"
  >
    <div>
      <lbl for="fund-name" [required]="true" [label]="'contributions.fundName' | translate" />
      <mat-form-field class="w-100" subscriptSizing="dynamic">
        <input
          #name="ngModel"
          matInput
          id="fund-name"
          dir="auto"
          required
          pattern=".*[^ ].*"
          maxlength="100"
          [(ngModel)]="fund.Name"
        />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
    </div>
    <div>
      <lbl for="fund-number" [label]="'contributions.fundId' | translate" />
      <input id="fund-number" class="pn-input" maxlength="50" [(ngModel)]="fund.Number" />
    </div>
    <mat-slide-toggle [(ngModel)]="fund.IsTaxDeductible">{{ 'contributions.taxDeductibles' | translate }}</mat-slide-toggle>
    <mat-slide-toggle [disabled]="isDefault" [(ngModel)]="fund.IsDefault">{{
      'contributions.isDefaultfund' | translate
    }}</mat-slide-toggle>
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageFundComponent implements OnInit {
  protected fundId = 0;
  protected fund: FundDto = { Id: 0, Name: '', IsTaxDeductible: true, Number: '', Type: 1, IsDefault: false };
  protected isDefault = false;
  private opened = this.fund;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(ContributionsService);
  private readonly hub = inject(ModalCommunication);

  setUrl(url: string): void {
    this.fundId = Number(url) || 0;
  }

  closeDialog(): void {}

  ngOnInit(): void {
    if (!this.fundId) return;
    const show = (fund?: FundDto | null) => {
      if (!fund) return this.closeDialog();
      this.fund = fund;
      this.opened = { ...fund };
      this.isDefault = fund.IsDefault;
    };
    this.requests.loadRecord(this.service.editFund(this.fundId), show);
  }

  protected save(): void {
    const typed = { ...this.fund, Name: this.fund.Name.trim(), Number: this.fund.Number?.trim() ?? '' };
    const update = this.service
      .editFund(this.fundId)
      .pipe(switchMap((stored) => this.service.saveFund(withOwnChanges(this.opened, typed, stored ?? typed))));
    this.requests.save(this.fundId ? update : this.service.saveFund(typed), () => {
      this.hub.announceFundsChanged();
      this.closeDialog();
    });
  }
}
