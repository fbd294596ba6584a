import { ChangeDetectionStrategy, Component, ElementRef, inject, Input, isDevMode, NgZone } from '@angular/core';
import { drawingAt, IconPlace, IconReference, placeOf, unknownIcon } from './icon-drawing';

/**
 * One icon of the program, in the colour and size of the text around it. It says nothing to a screen reader:
 * a button that holds nothing else needs an `aria-label`.
 */
@Component({
  selector: 'pn-icon',
  template: '',
  styleUrl: './icon.component.scss',
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private place?: IconPlace;

  @Input() set icon(icon: IconReference | null | undefined) {
    this.place = icon?.length ? (placeOf(icon) ?? this.unknown(icon)) : undefined;
    // The drawing is put in by hand; no other part of the page waits for it.
    this.zone.runOutsideAngular(() => void this.draw(this.place));
  }

  /** Turns without end, as a sign that something is being done. */
  @Input() set spin(spin: boolean) {
    this.element.classList.toggle('spin', spin);
  }

  private async draw(place?: IconPlace): Promise<void> {
    const drawing = place && (await drawingAt(place));
    if (place !== this.place) return;
    this.element.replaceChildren(...(drawing ? [pictureOf(drawing)] : []));
  }

  private unknown(icon: IconReference): IconPlace {
    if (isDevMode()) console.warn(`pn-icon: nobody drew "${icon}". Name its drawing in shared/icon/icon-names.ts.`);
    return unknownIcon;
  }
}

export function pictureOf(drawing: Element): SVGElement {
  const picture = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
  picture.setAttribute('viewBox', drawing.getAttribute('viewBox') ?? '');
  picture.append(...document.importNode(drawing, true).childNodes);
  return picture;
}
