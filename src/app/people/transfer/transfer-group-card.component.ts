import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { MinistryWithGroups, Named } from './transfer-records';

/** One end of a rule: a ministry and one of its groups. */
@Component({
  selector: 'pn-transfer-group-card',
  imports: [ReactiveFormsModule, SelectComponent, TranslatePipe],
  template: `
    <form class="pn-card d-flex flex-column gap-3 h-100" [formGroup]="form" [attr.aria-label]="operationTxtKey | translate">
      <h3 class="m-0">{{ operationTxtKey | translate }}</h3>
      <pn-select
        formControlName="ministryId"
        [label]="'common.ministry' | translate"
        [placeholder]="'common.select' | translate"
        [list]="ministriesWithGroups"
        [bind]="{ key: 'Id', value: 'Name' }"
        (selectionChange)="ministryChanged()"
      />
      <pn-select
        formControlName="groupId"
        [label]="'common.group' | translate"
        [placeholder]="'common.select' | translate"
        [list]="ministry?.Groups"
        (selectionChange)="selectionChange.emit()"
      />
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TransferGroupCardComponent {
  @Input() operationTxtKey = '';
  @Input() ministriesWithGroups: MinistryWithGroups[] = [];
  @Output() readonly selectionChange = new EventEmitter<void>();

  protected readonly form = new FormGroup({
    ministryId: new FormControl<number | null>(null, Validators.required),
    groupId: new FormControl<number | null>(null, Validators.required),
  });

  protected get ministry(): MinistryWithGroups | undefined {
    return this.ministriesWithGroups.find(({ Id }) => Id === this.form.value.ministryId);
  }

  /** An incomplete card gives nothing and marks what is missing. */
  getValue(): { ministry: Named; group: Named } | undefined {
    this.form.markAllAsTouched();
    const { ministry } = this;
    const group = ministry?.Groups?.find(({ Key }) => Key === this.form.value.groupId);
    return ministry && group && { ministry: { Key: ministry.Id, Value: ministry.Name }, group };
  }

  reset(): void {
    this.form.reset();
  }

  protected ministryChanged(): void {
    this.form.controls.groupId.reset();
    this.selectionChange.emit();
  }
}
