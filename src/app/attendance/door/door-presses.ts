import { ElementRef, inject, Injectable } from '@angular/core';
import { noteDropped } from '@app/core/layers/note-dropped';
import { pressCount } from '@app/core/layers/press-count';
import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';
import { ListMembersManager } from './list-members.manager';

/** In pixels. When the finger or the mouse is released farther away than this, the person has changed their mind. */
const SLIP = 20;
/** In milliseconds. A second tap or key on the same person within this time belongs to the first one. */
const DOUBLE_TAP = 500;
/**
 * In milliseconds. When the rows have moved, a tap so soon after another one is part of a double tap: nobody reads the next name
 * that quickly.
 */
const UNREAD = 350;
/** In pixels, half a row. So near the tap before, it is part of a double tap even when it meets another person's button. */
const BESIDE = 40;

/**
 * Carries out presses on the rows of the check-in desk. Other devices change the list all the time, so a row may show somebody
 * else by the time the finger is lifted: a press always counts for the person who stood there when it began.
 */
@Injectable()
export class DoorPresses {
  private begun?: { at: PointerEvent; person: string; act: () => void };
  private last?: { at: number; person: string };
  /** The rows as they stood before the first of several quick taps. */
  private read = '';
  private tapped?: MouseEvent;
  private readonly model = inject(ListMembersManager).model;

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
    // A click without a count comes from the keyboard, and is handled by the focused button.
    if (!begun || !click.detail || Math.hypot(click.x - begun.at.x, click.y - begun.at.y) > SLIP) return;
    click.stopPropagation();
    const rows = this.model.displayedMembers.map(attendeeKey).join();
    const isSoon = click.timeStamp - (this.last?.at ?? -Infinity) < UNREAD;
    if (!isSoon) this.read = rows;
    const isBeside = !!this.tapped && Math.hypot(click.x - this.tapped.x, click.y - this.tapped.y) < BESIDE;
    this.tapped = click;
    const isUnread = isSoon && (isBeside || rows !== this.read);
    const isSecond = this.isSecond(click, begun.person);
    // The second half of a double press would undo the first or, when the row already shows the next person, count for them.
    if (begun.at.pointerType === 'mouse' ? pressCount(click) !== 2 : !isUnread && !isSecond) begun.act();
    else noteDropped(click, 'it is the second half of a double press');
  }
}
