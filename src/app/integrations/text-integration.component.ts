import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { NgForm } from '@angular/forms';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Regex } from '@app/core/constants/regex';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { IntegrationService } from './integration.service';
import { accountLabelKey, type SmsIntegrationDto, SmsProviderType } from './integration-records';

const EMPTY_FIELDS = { AccountSid: '', AuthToken: '', PhoneNumber: '', ApiVersion: 2 };

/** Takes the credentials of the church's own provider of text messages. */
@Component({
  imports: [DialogActionsComponent, FormsModule, MatInputModule, SELECT, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate
    ><ng-container ngProjectAs="[title]">{{ 'integration.txtSvc.title' | translate }}</ng-container>
    <form #form="ngForm" content class="d-grid">
      @let isTwilio = model.IntegrationType === providers.Twilio;
      <mat-form-field
        ><mat-label>{{ 'integration.smsService' | translate }}</mat-label
        ><mat-select [(value)]="model.IntegrationType" (selectionChange)="form.resetForm(emptyFields)"
          ><mat-option [value]="providers.Twilio">Twilio</mat-option
          ><mat-option [value]="providers.Eazismspro">Eazismspro</mat-option></mat-select
        ></mat-form-field
      >
      @if (model.IntegrationType === providers.Eazismspro) {
        <mat-form-field
          ><mat-label>{{ 'integration.apiVersion' | translate }}</mat-label
          ><mat-select name="ApiVersion" [(ngModel)]="model.ApiVersion">
            @for (number of [1, 2]; track number) {
              <mat-option [value]="number">{{ 'integration.version' | translate: { number } }}</mat-option>
            }
          </mat-select></mat-form-field
        >
      }
      <mat-form-field
        ><mat-label>{{ accountLabelKey(model.IntegrationType) | translate }}</mat-label
        ><input
          matInput
          maxlength="250"
          name="AccountSid"
          [pattern]="notBlank"
          required
          [autocomplete]="isTwilio ? 'off' : 'new-password'"
          [type]="isTwilio ? 'text' : 'password'"
          [(ngModel)]="model.AccountSid"
        /><mat-error>{{ 'validationsMsg.required' | translate }}</mat-error></mat-form-field
      >
      @if (isTwilio) {
        <mat-form-field
          ><mat-label>{{ 'integration.authToken' | translate }}</mat-label
          ><input
            matInput
            maxlength="250"
            name="AuthToken"
            [pattern]="notBlank"
            required
            type="password"
            autocomplete="new-password"
            [(ngModel)]="model.AuthToken"
          /><mat-error>{{ 'validationsMsg.required' | translate }}</mat-error></mat-form-field
        >
      }
      <mat-form-field
        ><mat-label>{{ (isTwilio ? 'integration.number' : 'integration.sender') | translate }}</mat-label
        ><input
          matInput
          maxlength="250"
          name="PhoneNumber"
          [pattern]="notBlank"
          required
          [(ngModel)]="model.PhoneNumber"
        /><mat-error>{{ 'validationsMsg.required' | translate }}</mat-error></mat-form-field
      >
    </form>
    <pn-dialog-actions actions [isBusy]="requests.isSaving" (cancelled)="closeDialog()" (confirmed)="save(form)"
  /></pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TextIntegrationComponent extends OperationDialog<Partial<SmsIntegrationDto>> {
  protected readonly providers = SmsProviderType;
  protected readonly accountLabelKey = accountLabelKey;
  protected readonly notBlank = Regex.nonWhiteSpace;
  protected readonly emptyFields = EMPTY_FIELDS;
  /** Without a provider yet, the service may write null and 0. */
  private readonly stored = Object.fromEntries(Object.entries(this.data).filter(([, value]) => value));
  protected readonly model: SmsIntegrationDto = { ...EMPTY_FIELDS, IntegrationType: SmsProviderType.Twilio, ...this.stored };
  private readonly service = inject(IntegrationService);

  protected save(form: NgForm): void {
    form.control.markAllAsTouched();
    if (form.valid) this.perform(this.service.saveSmsIntegration(this.model), () => this.closeDialog(this.model));
  }
}
