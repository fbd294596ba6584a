import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  Input,
  OnChanges,
  OnInit,
  SimpleChanges,
} from '@angular/core';
import { Globals } from '@app/core/state/globals';
import { CurrencyService } from '@app/core/utilities/currency.service';
import { TypeOverDirective } from '../../directives/type-over.directive';
import { FORGET_TYPED, markUnfinished } from '../../requests/unfinished-fields';
import { controlImports } from '../control-imports';
import { CustomBaseControl } from '../custom-base-control';
import { NumberFormat, readNumber, writeForTyping, writeNumber } from './number-format';

const WHOLE: NumberFormat = { decimals: 0 };
const PERCENTAGE: NumberFormat = { decimals: 2, locale: 'en', after: ' %', markOfThousandths: '.' };
const PERCENTAGE_STEP = 0.01;

/** A whole number, an amount in the church's currency, or a percentage. */
@Component({
  selector: 'pn-numeric',
  imports: [controlImports, TypeOverDirective],
  templateUrl: './numeric.component.html',
  styleUrl: './numeric.component.scss',
  host: { [`(${FORGET_TYPED})`]: 'show()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NumericComponent extends CustomBaseControl<number> implements OnInit, OnChanges {
  @Input() pnModel?: number | null;
  @Input({ transform: booleanAttribute }) isCurrency = false;
  @Input({ transform: booleanAttribute }) isPercentage = false;
  @Input() min?: number | null;
  @Input() max?: number | null;
  @Input() step?: number | null;
  /** What a typed number stands for, such as a year of two digits. */
  @Input() meant = (typed: number) => typed;
  @Input({ transform: booleanAttribute }) noPlaceholder = false;
  value: number | null = null;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly globals = inject(Globals);
  private readonly currencies = inject(CurrencyService);
  private format = WHOLE;
  private isTyping = false;
  /** The box keeps a text without a number in it, the number stays as it was, and whatever would save it waits. */
  private isUnreadable = false;

  protected override get problemKey(): string {
    return this.isUnreadable ? 'validationsMsg.notValid' : '';
  }

  ngOnInit(): void {
    if (this.isCurrency) this.format = this.currencyFormat();
    else if (this.isPercentage) this.format = PERCENTAGE;
    this.show();
  }

  ngOnChanges({ pnModel }: SimpleChanges): void {
    if (!pnModel) return;
    this.value = this.pnModel ?? null;
    this.show();
  }

  enter(): void {
    this.isTyping = true;
    if (!this.isUnreadable) this.show();
  }

  /** Safari tells of no change when another window takes the focus: what was typed would be lost. */
  leave(): void {
    if (this.box.value !== this.text) this.typed();
    this.isTyping = false;
    if (!this.isUnreadable) this.show();
  }

  typed(): void {
    const text = this.box.value?.trim();
    const number = text ? readNumber(text, this.format) : null;
    if (text && number === null) this.setUnreadable(true);
    else this.setNumber(number);
  }

  spin(direction: 1 | -1): void {
    const step = this.isPercentage && !this.isCurrency ? PERCENTAGE_STEP : (this.step ?? 1);
    this.setNumber((readNumber(this.box.value ?? '', this.format) ?? 0) + direction * step);
  }

  private setNumber(wanted: number | null): void {
    const number = wanted === null ? null : this.inRange(this.meant(Number(wanted.toFixed(this.format.decimals))));
    const isNew = number !== this.value;
    this.value = number;
    this.show();
    if (isNew) this.handOn(number);
  }

  private inRange(number: number): number {
    return Math.max(this.min ?? -Infinity, Math.min(this.max ?? Infinity, number));
  }

  private handOn(number: number | null): void {
    this.pnModelChange.emit(number);
    this.updateFormControl(number);
    this.valueChange.emit(number);
  }

  private get text(): string | null {
    const write = this.isTyping ? writeForTyping : writeNumber;
    return this.value === null ? null : write(this.value, this.format);
  }

  protected show(): void {
    this.setUnreadable(false);
    this.box.setValue(this.text);
  }

  private setUnreadable(isUnreadable: boolean): void {
    this.isUnreadable = isUnreadable;
    markUnfinished(this.host, isUnreadable);
  }

  private currencyFormat(): NumberFormat {
    const symbol = this.globals.currentUserSettingsVm?.CurrencySymbol || '$';
    const isEuro = this.currencies.isEuroCurrency(symbol);
    const isAfter = isEuro || this.currencies.isEgyptCurrency(symbol);
    return { decimals: 2, locale: isEuro ? 'eu' : 'en', ...(isAfter ? { after: ` ${symbol}` } : { before: symbol }) };
  }
}
