import { Directive, inject, Input } from '@angular/core';
import { DrawnField } from '@app/shared/custom-fields/drawn-field';
import { SURROUNDING_BUILDER } from '../builder/builder-tokens';
import type { CardValue } from './card-value';

/** The base of the cards' views. One that works something out from its value does so in `setValue`. */
@Directive()
export abstract class CardViewBase extends DrawnField<CardValue> {
  protected readonly isInBuilder = !!inject(SURROUNDING_BUILDER, { optional: true });

  /** What a page begins with is drawn at once; the rest may wait until it comes into sight. */
  @Input() isAtTop = false;

  @Input() set card(value: CardValue) {
    this.value = value;
    this.setValue(value);
  }
}
