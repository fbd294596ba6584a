import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { FileSearchOptions } from '../field-config';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';

/** Searches for records that have a file, that have none, or for both. */
@Component({
  imports: [FieldLabelComponent, MatCheckbox, TranslatePipe],
  template: `<lbl [label]="label" [for]="identifier" />
    <div class="d-flex flex-column" role="group" [attr.aria-labelledby]="identifier + '-label'">
      @for (answer of answers; track answer.value) {
        <mat-checkbox
          [checked]="value === answer.value"
          [disabled]="disabled"
          (change)="value = $event.checked ? answer.value : null"
          >{{ answer.key | translate }}</mat-checkbox
        >
      }
    </div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FileSearchComponent extends FieldControlBase<boolean | null | undefined> {
  override options: FileSearchOptions = { hasFileTxtKey: '', notHaveFileTxtKey: '' };

  get answers() {
    const { hasFileTxtKey, notHaveFileTxtKey } = this.options;
    return [
      { value: true, key: hasFileTxtKey },
      { value: false, key: notHaveFileTxtKey },
    ];
  }
}
