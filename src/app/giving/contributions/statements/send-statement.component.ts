import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { LetterTemplateDto, LetterTemplateType } from '@app/communication';
import { TemplateBuilderComponent } from '@app/communication/screens';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ContributionsService } from '../contributions.service';
import { type ContributionsFilterDto } from '../records/filters';
import { ModifyStatementDirective } from './modify-statement.directive';
import { StatementPeriodComponent } from './statement-period.component';

@Component({
  imports: [
    IconComponent,
    MatSlideToggle,
    MobileActionDirective,
    ModalTemplateComponent,
    ModifyStatementDirective,
    ReactiveFormsModule,
    StatementPeriodComponent,
    TemplateBuilderComponent,
    TranslatePipe,
  ],
  template: `<pn-modalTemplate fullscreen>
    <ng-container ngProjectAs="[title]">{{ 'common.Email' | translate }}</ng-container>
    <form #element content [formGroup]="form">
      <pn-statement-period [filter]="data.filter" />
      @if (isLoaded) {
        <template-builder controlName="EmailBody" subjectControlName="EmailSubject" [(bind)]="template" />
      }
      <div class="d-flex flex-wrap align-items-center justify-content-between gap-2 mt-3">
        @if (data.filter.showToggleIncludeFamilyMembers) {
          <mat-slide-toggle formControlName="IncludeFamilyMembers">{{
            'exportDialog.groupByFamily' | translate
          }}</mat-slide-toggle>
        }
        @if (rights.edit) {
          <button type="button" class="btn btn-link btn-sm" pnModifyStatement>
            <pn-icon icon="pen" /> {{ 'contributions.modifyStatement' | translate }}
          </button>
        }
      </div>
    </form>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-link" (click)="closeDialog()">{{ 'common.cancel' | translate }}</button>
      <button
        type="button"
        class="btn btn-primary"
        mobileAction
        [disabled]="requests.isSaving"
        (click)="element.requestSubmit(); send()"
      >
        {{ 'common.send' | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SendStatementComponent extends OperationDialog<{ filter: ContributionsFilterDto }> {
  /** Before that, the usual words would replace what somebody types. */
  protected isLoaded = false;
  protected template: LetterTemplateDto = { TemplateType: LetterTemplateType.Mail };
  protected readonly rights = inject(PermissionService).holders.contributions;
  protected readonly form = new FormGroup({
    EmailSubject: new FormControl('', Validators.requiredValidators),
    EmailBody: new FormControl('', Validators.requiredValidators),
    IncludeFamilyMembers: new FormControl(!!this.data.filter.IncludeFamilyMembers, { nonNullable: true }),
  });
  private readonly service = inject(ContributionsService);

  constructor() {
    super();
    this.requests.loadRecord(this.service.initContributionStatementEmail(), (usual) => {
      this.isLoaded = true;
      if (usual)
        this.form.patchValue({
          EmailSubject: usual.DefaultStatementEmailSubject,
          EmailBody: usual.DefaultStatementEmailTemplate,
        });
    });
  }

  protected send(): void {
    if (!this.form.valid) return;
    const { EmailSubject, EmailBody, IncludeFamilyMembers } = this.form.getRawValue();
    const mail = { EmailSubject: EmailSubject!.trim(), EmailBody: EmailBody!.trim(), IncludeFamilyMembers, ExtraInfo: '' };
    this.perform(this.service.sendStatementEmail({ ...this.data.filter, ...mail }), undefined, {
      unanswered: 'communication.mayHaveGoneOut',
    });
  }
}
