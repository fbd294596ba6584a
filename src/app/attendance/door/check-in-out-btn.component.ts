import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { noteDropped } from '@app/core/layers/note-dropped';
import type { AttendeeRow } from '@app/events';
import { IconComponent } from '@app/shared/icon/icon.component';
import { attendeeKey } from '../records/attendee-key';
import { CheckInTab } from './attendee-list';
import { DoorPresses } from './door-presses';
import type { FamilyChoice } from './family-menu.component';
import { ListMembersManager } from './list-members.manager';

/** The button that checks one person in or out, or opens the menu of their family. */
@Component({
  selector: 'pn-check-in-out-btn',
  imports: [IconComponent, TranslatePipe],
  template: `
    @let label = (checkout ? 'quickAttendancePage.checkOut' : 'events.attendance') | translate;
    @let people = family;
    @let done = countDone(people);
    <button
      #button
      type="button"
      class="btn door"
      [class]="isDone(member) ? (checkout ? 'btn-danger' : 'check-in-btn') : 'btn-outline-primary'"
      [class.busy]="manager.presence.isBusy(member)"
      [title]="label"
      [attr.aria-pressed]="hasFamily ? null : isDone(member)"
      [attr.aria-haspopup]="hasFamily ? 'menu' : null"
      (pointerdown)="presses.begin($event, member, press(button))"
      (click)="pressByKey($event, button)"
    >
      <pn-icon class="flip-rtl" [icon]="checkout ? 'sign-out' : 'sign-in'" />
      <span class="visually-hidden">{{ 'common.labelled' | translate: { label, value: member.FullName } }}</span>
      <span class="counter" dir="ltr" [hidden]="!hasFamily">{{ hasFamily ? (done ? done + '/' : '') + people.length : '' }}</span>
    </button>
  `,
  styles: `
    .door {
      position: relative;
      min-width: 3.75rem;
      width: 100%;
      min-height: 2.5rem;
      padding-inline: var(--space-2);

      @media (width < 992px) {
        min-width: 2.75rem;
        min-height: 2.25rem;
      }
    }
    .check-in-btn {
      background: var(--good);
      color: var(--surface);
    }
    .busy {
      opacity: 0.6;
    }
    .counter {
      padding-inline: var(--space-1);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CheckInOutBtnComponent {
  @Input({ required: true }) member!: AttendeeRow;
  @Input({ transform: booleanAttribute }) checkout = false;
  readonly familyOpened = output<FamilyChoice>();
  /** Emits when one person was checked in or out by keyboard, or when a press had nothing to do. */
  readonly keyPressed = output();

  protected readonly manager = inject(ListMembersManager);
  protected readonly presses = inject(DoorPresses);

  protected get hasFamily(): boolean {
    return !!this.member.FamilyMembers?.length;
  }

  /** The person and their relatives. For a check-out, only those who are there. */
  protected get family(): AttendeeRow[] {
    return this.manager.model.list.familyOf(this.member).filter((row) => !this.checkout || row.IsAttended);
  }

  protected isDone(row: AttendeeRow): boolean {
    return row.IsAttended && (!this.checkout || !!row.CheckoutDate);
  }

  protected countDone(rows: AttendeeRow[]): number {
    return rows.filter((row) => this.isDone(row)).length;
  }

  /** Drops repeated presses, since a key that is held down presses the focused button again and again. */
  protected pressByKey(click: Event, button: HTMLElement): void {
    if (this.presses.isSecond(click, attendeeKey(this.member))) return noteDropped(click, 'the key has just pressed this button');
    this.press(button)();
    if (!this.hasFamily) this.keyPressed.emit();
  }

  /** Notes whom a press is for when it begins, and returns the function that carries it out when it ends. */
  protected press(button: HTMLElement): () => void {
    const { checkout, manager, hasFamily } = this;
    const people = (hasFamily ? this.family : [this.member]).map((row) => ({ row, isOn: this.isDone(row) }));
    return () => {
      // Whoever is green in this list was checked in by a colleague. A press takes nobody back, and moves no rows.
      if (manager.model.selectedTab === CheckInTab.absent && people.every(({ isOn }) => isOn)) return this.keyPressed.emit();
      if (hasFamily) return this.familyOpened.emit({ button, checkout, people });
      const changes = people.map(({ row, isOn }) => ({ row, isOn: !isOn }));
      if (checkout) manager.checkOut(changes);
      else manager.checkIn(changes);
    };
  }
}
