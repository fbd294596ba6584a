import { ElementRef, inject, Injectable } from '@angular/core';
import { noteDropped } from '@app/core/layers/note-dropped';
import { pressCount } from '@app/core/layers/press-count';
import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';

/** Who lets go farther away than this has drawn the finger or the mouse off on purpose, in pixels. */
const SLIP = 20;
/** A second tap or key on the same person follows a first one that was meant for them sooner, in milliseconds. */
const DOUBLE_TAP = 500;
/** Whoever taps again this soon hasn't read who stands there now, in milliseconds. */
const UNREAD = 350;

/**
 * Other devices change the list all the time, so a row may move or show somebody else while a finger is down. Whoever stood
 * there when it came down is meant.
 */
@Injectable()
export class DoorPresses {
  private begun?: { at: PointerEvent; person: string; act: () => void };
  private last?: { at: number; person: string };

  constructor() {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    page.addEventListener('pointerdown', () => (this.begun = undefined), true);
    page.addEventListener('click', (click) => this.end(click), true);
  }

  begin(at: PointerEvent, row: AttendeeRow, act: () => void): void {
    this.begun = { at, person: attendeeKey(row), act };
  }

  isSecond({ timeStamp: at }: Event, person: string): boolean {
    const { last } = this;
    this.last = { at, person };
    return person === last?.person && at - last.at < DOUBLE_TAP;
  }

  private end(click: MouseEvent): void {
    const { begun } = this;
    this.begun = undefined;
    // A key presses the button that has the focus.
    if (!begun || !click.detail || Math.hypot(click.x - begun.at.x, click.y - begun.at.y) > SLIP) return;
    click.stopPropagation();
    const isUnread = click.timeStamp - (this.last?.at ?? -Infinity) < UNREAD;
    const isSecond = this.isSecond(click, begun.person);
    // When the first half of a double press has checked somebody in, the next person stands there, or the same one, whom the
    // second half would check out again.
    if (begun.at.pointerType === 'mouse' ? pressCount(click) !== 2 : !isUnread && !isSecond) begun.act();
    else noteDropped(click, 'it is the second half of a double press');
  }
}
