import { Directive } from '@angular/core';
import { isTextFilteredOut } from '@app/core/utilities/spelling.utility';
import { FieldControlBase } from './field-control-base';
import type { FieldOption } from './field-config';

/** The base of the controls that offer a list of options which a longer list lets filter. */
@Directive()
export abstract class SelectionControlBase<Value = any, Option extends FieldOption = FieldOption> extends FieldControlBase<Value> {
  /** Up to so many options are seen at a glance. */
  readonly maxToHideFilter = 10;
  txtFilter = '';
  filteredOptions: Option[] = [];
  /** What the open list holds: beside the filtered options the chosen ones, hidden, which it would forget otherwise. */
  listedOptions: Option[] = [];

  get hasFilter(): boolean {
    return this.options?.length > this.maxToHideFilter;
  }

  filterOptions(text: string): void {
    this.txtFilter = text;
    const options = (this.options ?? []) as Option[];
    this.filteredOptions = options.filter((option) => this.isOptionContainsFilterText(option));
    this.listedOptions = options.filter((option) => this.isChosen(option) || this.isOptionContainsFilterText(option));
  }

  fillFilteredOptionsFirstTime(): void {
    if (!this.filteredOptions.length) this.filterOptions('');
  }

  resetFilteredOptionOnClosed(): void {
    if (this.txtFilter) this.filterOptions('');
  }

  isOptionContainsFilterText(option: Option): boolean {
    return !isTextFilteredOut(option.value, this.txtFilter);
  }

  isChosen(option: Option): boolean {
    return [this.value].flat().includes(option.key);
  }
}
