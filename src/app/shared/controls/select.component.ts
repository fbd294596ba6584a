import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  EventEmitter,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
  TemplateRef,
} from '@angular/core';
import { FloatLabelType } from '@angular/material/form-field';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldControlBase } from '../custom-fields/field-control-base';
import { ListedOption, OptionListComponent } from './option-list/option-list.component';

const GROUP_FIELD = 'Description';

/** The general drop-down field: one choice from a list, or several. A template inside it draws an option, given as `item`. */
@Component({
  selector: 'pn-select',
  imports: [OptionListComponent, TranslatePipe],
  template: `<pn-option-list
    [class]="cssClass"
    [boxId]="identifier"
    [options]="options"
    [value]="value"
    [multiple]="isMultiple"
    [label]="label"
    [floatLabel]="floatLabelType"
    [placeholder]="placeholder"
    [disabled]="disabled"
    [errorState]="errorState"
    [error]="errors | translate"
    [required]="required"
    [emptyOption]="emptyOption"
    [hasGrouping]="groupBy !== undefined"
    [optionTemplate]="optionTemplate"
    [footer]="footer"
    [emptyMessage]="emptyMessage"
    (valueChange)="choose($event)"
    (closed)="touch()"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SelectComponent extends FieldControlBase implements OnChanges {
  @Input() list?: readonly object[] | null;
  /** The fields of an item that give an option's value and text. */
  @Input() bind = { key: 'Key', value: 'Value' };
  /** The field by whose value the options stand in groups; an empty name means "Description". */
  @Input() groupBy?: string;
  @Input() placeholder = '';
  /** The text of a first option that takes the choice back. */
  @Input() emptyOption?: string;
  @Input() footer?: TemplateRef<unknown> | null;
  /** Shown while the list offers no real choice. */
  @Input() emptyMessage?: string;
  @Input() floatLabelType: FloatLabelType = 'always';
  @Input() cssClass = '';
  @Output() readonly selectionChange = new EventEmitter<any>();

  @ContentChild(TemplateRef) protected readonly optionTemplate?: TemplateRef<unknown>;
  protected isMultiple = false;

  /** Several choices, whatever the input's value. */
  @Input() set multiple(_: unknown) {
    this.isMultiple = true;
  }

  ngOnChanges({ list, bind, groupBy }: SimpleChanges): void {
    if (list || bind || groupBy) this.options = (this.list ?? []).map((item) => this.optionOf(item as Record<string, any>));
  }

  setDisabledState(isDisabled: boolean): void {
    this.disabled = isDisabled;
    this.changeDetector!.markForCheck();
  }

  choose(value: unknown): void {
    this.value = value;
    this.touch();
    this.selectionChange.emit(value);
  }

  private optionOf(item: Record<string, any>): ListedOption {
    return { key: item[this.bind.key], value: item[this.bind.value], groupBy: item[this.groupBy || GROUP_FIELD], ...item };
  }
}
