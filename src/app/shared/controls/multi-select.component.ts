import { ChangeDetectionStrategy, Component, Input, OnChanges, SimpleChanges, TemplateRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Item, ItemsControl } from './items-control';
import { ListedOption, OptionListComponent } from './option-list/option-list.component';

/** Several items out of a list, each shown as a tag. Its value is the list of their values. */
@Component({
  selector: 'pn-multiSelect',
  imports: [OptionListComponent, TranslatePipe],
  template: `<pn-option-list
    multiple
    [boxId]="boxId"
    [options]="options"
    [value]="value"
    [placeholder]="placeHolder ?? ''"
    [disabled]="disabled"
    [errorState]="errorState"
    [error]="messageKey | translate"
    [optionTemplate]="itemTemplate"
    [tagTemplate]="selectedItemTemplate"
    [footer]="footerTemplate"
    [maxTags]="maxVisibleItems"
    [isAsking]="isAsking"
    [hasFailed]="hasFailed"
    (ask)="search($event)"
    (valueChange)="choose($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MultiSelectComponent extends ItemsControl<any[]> implements OnChanges {
  @Input() dataSource?: Item[] | null;
  @Input() pnModel?: any[] | null;
  @Input() valueField = 'Key';
  @Input() textField = 'Value';
  /** These templates receive the item. */
  @Input() itemTemplate?: TemplateRef<unknown> | null;
  @Input() selectedItemTemplate?: TemplateRef<unknown> | null;
  @Input() footerTemplate?: TemplateRef<unknown> | null;
  @Input() placeHolder?: string | null;
  @Input() requiredErrorMsgKey?: string | null;
  readonly maxVisibleItems = 8;
  value: any[] | null = null;
  options: ListedOption[] | null = null;

  protected override get requiredKey(): string {
    return this.requiredErrorMsgKey || super.requiredKey;
  }

  protected get ownItems(): Item[] | null | undefined {
    return this.dataSource;
  }

  ngOnChanges({ dataSource, pnModel }: SimpleChanges): void {
    if (dataSource && !this.isAsking) this.setItems(this.dataSource ?? []);
    if (!pnModel) return;
    this.value = this.pnModel ?? null;
    // The tags need the names of what was chosen earlier.
    if (this.value?.length && this.isAsking && !this.items) this.ask({ text: '' });
  }

  search(text: string): void {
    if (text) this.askSoon(text);
    else this.ask({ text });
  }

  choose(values: any[]): void {
    this.value = values;
    this.updateFormControl(values);
    this.pnModelChange.emit(values);
    this.valueChange.emit(values);
  }

  protected override setItems(items: Item[]): void {
    super.setItems(items);
    this.options = items.map((item) => ({ ...item, key: item[this.valueField], value: item[this.textField] }));
  }
}
