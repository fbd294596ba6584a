import { ChangeDetectionStrategy, Component, inject, input, OnInit, output, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInput, MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { pressCount } from '@app/core/layers/press-count';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { nextFieldName } from '@app/shared/custom-fields/field-control-base';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MOST_NEEDED, type SetupRow } from '../records/volunteer-records';

@Component({
  selector: 'pn-manage-volunteer-role',
  imports: [
    FieldLabelComponent,
    IconComponent,
    MatInputModule,
    NumericComponent,
    ReactiveFormsModule,
    SelectComponent,
    TranslatePipe,
  ],
  template: `
    <div class="fields" [formGroup]="fields.form">
      <div class="wide">
        <lbl [for]="id + 'name'" [label]="'volunteers.role' | translate" [required]="true" />
        <mat-form-field class="w-100" subscriptSizing="dynamic">
          <input matInput formControlName="Name" dir="auto" maxlength="100" autocomplete="off" [id]="id + 'name'" />
          <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
        </mat-form-field>
      </div>
      <div class="wide">
        <lbl [for]="id + 'leader'" [label]="'volunteers.leader' | translate" />
        <pn-select formControlName="LeaderId" [name]="id + 'leader'" [list]="leaders()" />
      </div>
      <div>
        <lbl [for]="id + 'count'" [label]="'volunteers.neededVolunteers' | translate" />
        <pn-numeric
          noPlaceholder
          controlName="Count"
          [id]="id + 'count'"
          [pnModel]="role().Count || null"
          [min]="0"
          [max]="mostNeeded"
        />
      </div>
      @if (canDeleted()) {
        <button
          type="button"
          class="icon-button text-red"
          [attr.aria-label]="'common.removeItem' | translate: { item: fields.value.Name }"
          (click)="pressCount($event) !== 2 && deleted.emit(role())"
        >
          <pn-icon icon="minus-circle" />
        </button>
      }
    </div>
  `,
  styles: `
    .fields {
      display: grid;
      grid-template-columns: minmax(0, 1fr) var(--control-height);
      align-items: start;
      gap: var(--space-2) var(--space-3);

      @media (width >= 768px) {
        grid-template-columns: repeat(2, minmax(0, 1fr)) 11rem var(--control-height);
      }
    }
    @media (width < 768px) {
      .wide {
        grid-column: 1 / -1;
      }
    }
    .icon-button {
      margin-block-start: var(--space-4);
    }
  `,
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageVolunteerRoleComponent implements OnInit {
  readonly role = input.required<SetupRow>();
  readonly leaders = input.required<readonly object[]>();
  readonly canDeleted = input(false);
  readonly deleted = output<SetupRow>();

  protected readonly fields = inject<FormModel<SetupRow>>(FormModel);
  protected readonly pressCount = pressCount;
  protected readonly id = nextFieldName();
  protected readonly mostNeeded = MOST_NEEDED;
  private readonly nameBox = viewChild.required(MatInput);
  private isChanged = false;

  ngOnInit(): void {
    this.fields.createForm(this.role());
    this.fields.updateValidators('Name', Validators.requiredValidators);
    this.fields.form.valueChanges.subscribe(() => (this.isChanged = true));
  }

  focus(): void {
    this.nameBox().focus();
  }

  submit(): void {
    this.fields.markAllControlsAsTouched();
    if (!this.isValid()) this.focus();
  }

  isValid(): boolean {
    return this.fields.isValid;
  }

  getValue(): SetupRow {
    const [value, { Order }] = [this.fields.value, this.role()];
    return { ...value, Order, IsUpdated: this.isChanged || value.Order !== Order };
  }
}
