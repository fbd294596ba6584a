import { Directive, Input, OnChanges, SimpleChanges } from '@angular/core';
import type { DateInput } from '@app/core/utilities/date.utility';
import { CustomBaseControl } from '../custom-base-control';

type Given = DateInput | null | undefined;

/** What the date picker and the time picker share: a text that is typed, or chosen from what the picker opens. */
@Directive()
export abstract class MomentControl extends CustomBaseControl<Date> implements OnChanges {
  @Input() pnModel?: Given;
  @Input() min?: Given;
  @Input() max?: Given;
  value: Date | null = null;

  ngOnChanges({ pnModel }: SimpleChanges): void {
    if (!pnModel) return;
    this.value = this.dateOf(this.pnModel);
    this.show();
  }

  /** The box always shows the value that is held: a text that is no date, or out of range, goes away when the box is left. */
  typed(): void {
    const text = this.box.value?.trim() ?? '';
    if (text === this.shown) return;
    const date = text ? this.read(text) : null;
    if (!text || (date && this.isInRange(date))) this.choose(date);
    else this.show();
  }

  choose(date: Date | null): void {
    this.value = date;
    this.show();
    this.handOn(date);
  }

  protected abstract read(text: string): Date | null;
  protected abstract write(date: Date): string;
  protected abstract isInRange(date: Date): boolean;
  /** Tells the form and the screen. */
  protected abstract handOn(date: Date | null): void;

  protected dateOf(given: Given): Date | null {
    return this.dateUtility.parseJsonDate(given || null);
  }

  protected show(): void {
    this.box.setValue(this.shown);
  }

  private get shown(): string {
    return this.value ? this.write(this.value) : '';
  }
}
