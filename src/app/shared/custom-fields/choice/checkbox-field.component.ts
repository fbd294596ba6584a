import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { maxToHideFilter, OptionListComponent } from '../../controls/option-list/option-list.component';
import type { FieldOption } from '../field-config';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';
import { FieldMessageComponent } from '../field-message.component';

/** A text of this length takes a row of its own. */
const LONG_TEXT = 30;

/** Any number of options: ticked one by one, or in a drop-down list when they are many. */
@Component({
  selector: 'pn-checkbox',
  imports: [FieldLabelComponent, FieldMessageComponent, MatCheckbox, OptionListComponent, TranslatePipe],
  templateUrl: './checkbox-field.component.html',
  // In a narrow column they stand below each other.
  styles: `
    mat-checkbox {
      flex-grow: 1;
      min-inline-size: min(100%, 9rem);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxFieldComponent extends FieldControlBase<unknown[] | null | undefined> {
  override options: FieldOption[] = [];

  get isLongList(): boolean {
    return this.options.length > maxToHideFilter;
  }

  /** A field that has had a single choice so far holds that one key. */
  get keys(): unknown[] {
    return [this.value ?? []].flat();
  }

  clickOption({ key }: FieldOption, isTicked: boolean): void {
    const others = this.keys.filter((chosen) => chosen !== key);
    this.choose(isTicked ? [...others, key] : others);
    this.touch();
  }

  /**
   * The keys stand in the order of the options, whatever the order of the choice. One without an option stays behind them: the
   * church may have added it since the program was opened.
   */
  choose(keys: unknown[]): void {
    const offered = this.options.map(({ key }) => key);
    const others = this.keys.filter((key) => key && !offered.includes(key));
    this.value = [...offered.filter((key) => keys.includes(key)), ...others];
  }

  isLongText({ value }: FieldOption): boolean {
    return value.length >= LONG_TEXT;
  }
}
