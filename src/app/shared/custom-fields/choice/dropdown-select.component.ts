import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { OptionListComponent } from '../../controls/option-list/option-list.component';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';

/** One option out of a list. */
@Component({
  selector: 'pn-dropdown-select',
  imports: [FieldLabelComponent, OptionListComponent, TranslatePipe],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <pn-option-list
      [boxId]="identifier"
      [options]="options"
      [value]="value"
      [placeholder]="'common.choose' | translate"
      [emptyOption]="'common.choose' | translate"
      [disabled]="disabled"
      [errorState]="errorState"
      [error]="errors | translate"
      (valueChange)="value = $event"
      (closed)="touch()"
    />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DropdownSelectComponent extends FieldControlBase {}
