import { ElementRef, inject, Injectable } from '@angular/core';

/** Who lets go farther away than this has drawn the finger or the mouse off on purpose, in pixels. */
const SLIP = 20;

/**
 * Other devices change the list all the time, so a row may move or show somebody else while a finger is down. Whoever stood
 * there when it came down is meant.
 */
@Injectable()
export class DoorPresses {
  private begun?: { at: PointerEvent; act: () => void };

  constructor() {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    page.addEventListener('pointerdown', () => (this.begun = undefined), true);
    page.addEventListener('click', (click) => this.end(click), true);
  }

  begin(at: PointerEvent, act: () => void): void {
    this.begun = { at, act };
  }

  private end(click: MouseEvent): void {
    const { begun } = this;
    this.begun = undefined;
    // A key presses the button that has the focus.
    if (!begun || !click.detail || Math.hypot(click.x - begun.at.x, click.y - begun.at.y) > SLIP) return;
    click.stopPropagation();
    // The first click of a double click has already put the next person under the mouse. Fingers tap one after the other.
    if (begun.at.pointerType !== 'mouse' || click.detail !== 2) begun.act();
  }
}
