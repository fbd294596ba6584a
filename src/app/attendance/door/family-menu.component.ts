import { ChangeDetectionStrategy, Component, ElementRef, inject, output, viewChild } from '@angular/core';
import { MatMenuModule, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { RowChange } from './door-presence';
import { ListMembersManager } from './list-members.manager';

export interface FamilyChoice {
  button: HTMLElement;
  checkout: boolean;
  /** The person and their relatives, and whether each is checked in or out now. */
  people: RowChange[];
  isAnswered?: boolean;
}

/**
 * The menu in which the members of a family are ticked. The page has one for all rows: a menu inside a row would move with it
 * when another device checks somebody in.
 */
@Component({
  selector: 'pn-family-menu',
  imports: [IconComponent, MatMenuModule, TranslatePipe],
  template: `
    <span
      #anchor
      aria-hidden="true"
      [matMenuTriggerFor]="menu"
      [matMenuTriggerRestoreFocus]="false"
      (menuClosed)="closed.emit(opened!)"
    ></span>
    <mat-menu #menu="matMenu" xPosition="before">
      <b class="d-block px-3 py-2" aria-hidden="true">
        {{ (opened?.checkout ? 'quickAttendancePage.selectCheckOut' : 'quickAttendancePage.selectCheckIn') | translate }}
      </b>
      @for (choice of choices; track choice) {
        <button
          type="button"
          mat-menu-item
          role="menuitemcheckbox"
          [attr.aria-checked]="choice.isOn"
          (click)="tick(choice, $event)"
        >
          <span class="d-flex">
            <pn-icon class="me-2" [class.text-green]="choice.isOn" [icon]="choice.isOn ? 'check-circle' : 'circle'" />
            <bdi>{{ choice.row.FullName }}</bdi>
          </span>
        </button>
      }
      <button type="button" mat-menu-item [disabled]="!changes.length" (click)="save()">
        <span class="btn btn-sm btn-primary w-100">
          {{ (opened?.checkout ? 'quickAttendancePage.checkOut' : 'events.attendance') | translate }}
        </span>
      </button>
    </mat-menu>
  `,
  styles: `
    :host,
    [aria-hidden]:empty {
      position: absolute;
      top: 0;
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FamilyMenuComponent {
  readonly closed = output<FamilyChoice>();
  protected opened?: FamilyChoice;
  protected choices: RowChange[] = [];

  private readonly manager = inject(ListMembersManager);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly anchor = viewChild.required<ElementRef<HTMLElement>>('anchor');
  private readonly trigger = viewChild.required(MatMenuTrigger);

  open(family: FamilyChoice): void {
    this.opened = family;
    this.choices = family.people.map((one) => ({ ...one }));
    const [{ x, y, width, height }, origin] = [family.button.getBoundingClientRect(), this.host.getBoundingClientRect()];
    const place = `left: ${x - origin.x}px; top: ${y - origin.y}px; width: ${width}px; height: ${height}px`;
    this.anchor().nativeElement.style.cssText = place;
    this.trigger().openMenu();
  }

  protected tick(choice: RowChange, click: Event): void {
    click.stopPropagation();
    choice.isOn = !choice.isOn;
  }

  /** Only the ticks that the person changed. Another device may have changed the others since the menu opened. */
  protected get changes(): RowChange[] {
    return this.choices.filter(({ isOn }, index) => isOn !== this.opened!.people[index].isOn);
  }

  protected save(): void {
    const { changes, manager, opened } = this;
    this.opened = { ...opened!, isAnswered: true };
    if (opened!.checkout) manager.checkOut(changes);
    else manager.checkIn(changes);
  }
}
