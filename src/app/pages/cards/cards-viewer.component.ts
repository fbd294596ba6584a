import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { cardBindingComponents } from './card-binding-components';
import type { CardControl } from './card-value';

/** Cards one below the other. It makes the views itself, so that a visitor's first page loads no form controls. */
@Component({
  selector: 'pn-cards-viewer',
  imports: [NgComponentOutlet],
  template: `
    @for (card of cards; track card.id) {
      <ng-container *ngComponentOutlet="views[card.ControlType] ?? null; inputs: { card: card.value, isAtTop: $first }" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CardsViewerComponent {
  @Input() cards: readonly CardControl[] | null = [];
  protected readonly views = cardBindingComponents;
}
