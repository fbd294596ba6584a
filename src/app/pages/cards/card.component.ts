import { booleanAttribute, ChangeDetectionStrategy, Component, ElementRef, inject, Input } from '@angular/core';
import { TextAlignment } from './card-enums';

const SIDES = { [TextAlignment.Left]: 'start', [TextAlignment.Center]: 'center', [TextAlignment.Right]: 'end' };

export const textAlignOf = (alignment?: TextAlignment | null): string | null => (alignment ? SIDES[alignment] : null);

/** The box of a card: what is marked `media` fills its width, the rest stands below. */
@Component({
  selector: 'pn-card',
  template: `<ng-content select="[media]" />
    <div class="content" [style.text-align]="textAlignOf(textAlignment)"><ng-content /></div>`,
  styleUrl: './card.component.scss',
  host: {
    '[attr.role]': "linked ? 'link' : null",
    '[attr.tabindex]': 'linked ? 0 : null',
    '(keydown.enter)': 'openByKey()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardComponent {
  @Input() textAlignment?: TextAlignment | null;
  /** The whole card is a thing to tap; its view listens for the click. */
  @Input({ transform: booleanAttribute }) linked = false;

  protected readonly textAlignOf = textAlignOf;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected openByKey(): void {
    if (this.linked) this.element.click();
  }
}
