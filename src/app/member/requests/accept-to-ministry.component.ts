import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { MemberAccessSettingsService } from '../access-settings/member-access-settings.service';

export interface AcceptToMinistryDialogData {
  memberId: number;
  /** At least one; `Description` is the heading that a ministry stands under. */
  ministries: KeyValue<number, string>[];
}

/** Accepts a request for member access and adds the person to a ministry in one step. */
@Component({
  imports: [
    DisableButtonFormSubmitDirective,
    FormsModule,
    MobileActionDirective,
    ModalTemplateComponent,
    SelectComponent,
    TranslatePipe,
  ],
  template: `
    <pn-modalTemplate>
      <ng-container ngProjectAs="[title]">{{ 'memberRequests.acceptToMinistry' | translate }}</ng-container>
      <pn-select
        content
        groupBy="Description"
        [label]="'common.serviceName' | translate"
        [list]="data.ministries"
        [(ngModel)]="model.selectedMinistryId"
      />
      <ng-container ngProjectAs="[actions]">
        <button type="button" class="btn btn-link" (click)="closeDialog()">{{ 'common.cancel' | translate }}</button>
        <button
          type="button"
          class="btn btn-primary"
          mobileAction="save"
          pnDisableButtonFormSubmit
          withLoading
          (click)="accept()"
        >
          {{ 'memberRequests.accept' | translate }}
        </button>
      </ng-container>
    </pn-modalTemplate>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AcceptToMinistryComponent extends OperationDialog<AcceptToMinistryDialogData> {
  readonly model = { selectedMinistryId: this.data.ministries[0].Key };
  private readonly service = inject(MemberAccessSettingsService);

  accept(): void {
    this.perform(this.service.acceptPendingApproval(this.data.memberId, this.model.selectedMinistryId));
  }
}
