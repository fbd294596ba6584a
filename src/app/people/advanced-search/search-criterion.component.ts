import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, Input, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { isExistsAndInitialized } from '@app/core/base/values';
import { TranslateService } from '@app/core/translate/translate.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { addressWording, memberFieldLabelKey } from '../address/address-wording';
import type { CriterionName } from './member-filter-dto';
import type { MemberSearchManager } from './member-search.manager';
import { DateSearchType } from './member-search-model';
import type { Choices, DateRange, SearchCriterion } from './search-criterion';

/** Their choices carry the labels. */
const OWN_LABELS = new Set<SearchCriterion['kind']>(['radio', 'checkbox', 'checkboxes']);

/** One criterion of the search, drawn by the control that its kind names. */
@Component({
  selector: 'pn-search-criterion',
  imports: [
    ComboBoxComponent,
    CustomFieldComponent,
    DatePickerComponent,
    FieldLabelComponent,
    FormsModule,
    MatCheckbox,
    MatFormFieldModule,
    MatInputModule,
    MatRadioModule,
    NgTemplateOutlet,
    NumericComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './search-criterion.component.html',
  styleUrl: './search-criterion.component.scss',
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SearchCriterionComponent implements OnInit {
  @Input({ required: true }) criterion!: SearchCriterion;
  @Input({ required: true }) search!: MemberSearchManager;
  /** Names a control that has no label of its own. */
  @Input({ required: true }) panelTitle!: string;

  protected readonly ends = ['from', 'to'] as const;
  protected readonly ways = [
    { value: DateSearchType.date, label: 'membersPage.advancedSearch.date' },
    { value: DateSearchType.years, label: 'membersPage.advancedSearch.years' },
  ];
  protected readonly byYears = DateSearchType.years;
  protected readonly keyAndValue = { key: 'Key', value: 'Value' };
  protected readonly none = [];
  protected choices: ReturnType<Choices> = [];
  protected label = '';
  /** Of the one input that the label belongs to. */
  protected inputId = '';
  private readonly texts = inject(TranslateService);
  private readonly wording = addressWording();

  ngOnInit(): void {
    const { criterion } = this;
    this.label = criterion.label ?? (criterion.memberField ? memberFieldLabelKey(criterion.memberField, this.wording) : '');
    if ('field' in criterion && !OWN_LABELS.has(criterion.kind)) this.inputId = this.idOf(criterion.field);
    if ('choices' in criterion && criterion.choices) this.choices = criterion.choices(this.texts);
  }

  protected get model() {
    return this.search.model;
  }

  /** The criterion's kind says of which type its field is. */
  protected read<Value>(field: CriterionName): Value {
    return this.model.filterDto[field] as Value;
  }

  protected ticked(field: CriterionName): number[] {
    return this.read<number[] | null>(field) ?? this.none;
  }

  protected numberIn(field: CriterionName): number | null {
    return this.read(field);
  }

  protected get isDisabled(): boolean {
    return this.criterion.isDisabled?.(this.model) ?? false;
  }

  protected idOf(field: string): string {
    return `search-${field}`;
  }

  protected set(field: CriterionName, value: unknown): void {
    Object.assign(this.model.filterDto, { [field]: value });
    if (isExistsAndInitialized(value)) this.search.clear(...(this.criterion.replaces ?? []));
    this.criterion.changed?.(this.search);
  }

  protected setDate(range: DateRange, field: CriterionName, date: Date | null): void {
    this.set(field, date);
    this.search.onDatePickerChange(range, field);
  }

  protected tick(field: CriterionName, key: number): void {
    const ticked = this.ticked(field);
    this.set(field, ticked.includes(key) ? ticked.filter((one) => one !== key) : [...ticked, key]);
  }
}
