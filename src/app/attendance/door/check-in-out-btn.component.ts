import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import type { AttendeeRow } from '@app/events';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListMembersManager, type RowChange } from './list-members.manager';

/** Checks one person in or out, or opens the menu in which their family is ticked. */
@Component({
  selector: 'pn-check-in-out-btn',
  imports: [IconComponent, MatMenuModule, TranslatePipe],
  template: `
    @let label = (checkout ? 'quickAttendancePage.checkOut' : 'events.attendance') | translate;
    @let people = family;
    @let done = countDone(people);
    <button
      type="button"
      class="btn door"
      [class]="isDone(member) ? (checkout ? 'btn-danger' : 'check-in-btn') : 'btn-outline-primary'"
      [class.busy]="manager.isBusy(member)"
      [title]="label"
      [attr.aria-pressed]="hasFamily ? null : isDone(member)"
      [matMenuTriggerFor]="hasFamily ? menu : null"
      (click)="press()"
    >
      <pn-icon [icon]="checkout ? 'sign-out' : 'sign-in'" />
      <span class="visually-hidden">{{ label }}: {{ member.FullName }}</span>
      @if (hasFamily) {
        <span class="counter" dir="ltr">{{ done ? done + '/' : '' }}{{ people.length }}</span>
      }
    </button>
    <mat-menu #menu="matMenu" xPosition="before">
      <ng-template matMenuContent>
        <b class="d-block px-3 py-2" aria-hidden="true">
          {{ (checkout ? 'quickAttendancePage.selectCheckOut' : 'quickAttendancePage.selectCheckIn') | translate }}
        </b>
        @for (choice of choices; track choice) {
          <button
            type="button"
            mat-menu-item
            role="menuitemcheckbox"
            [attr.aria-checked]="choice.isOn"
            (click)="tick(choice, $event)"
          >
            <pn-icon class="me-2 text-green" icon="check" [class.invisible]="!choice.isOn" />
            <bdi>{{ choice.row.FullName }}</bdi>
          </button>
        }
        <button type="button" mat-menu-item (click)="save(changedChoices)">
          <span class="btn btn-sm btn-primary w-100">{{ label }}</span>
        </button>
      </ng-template>
    </mat-menu>
  `,
  styles: `
    .door {
      position: relative;
      min-width: 2.75rem;
      min-height: 2.5rem;
      padding-inline: var(--space-2);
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
  host: { '(click)': '$event.stopPropagation()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CheckInOutBtnComponent {
  @Input({ required: true }) member!: AttendeeRow;
  @Input({ transform: booleanAttribute }) checkout = false;

  protected readonly manager = inject(ListMembersManager);
  protected choices: (RowChange & { wasOn: boolean })[] = [];

  protected get hasFamily(): boolean {
    return !!this.member.FamilyMembers?.length;
  }

  /** Only who is there can leave. */
  protected get family(): AttendeeRow[] {
    return this.manager.model.list.familyOf(this.member).filter((row) => !this.checkout || row.IsAttended);
  }

  /** A tick that was left as it was says nothing: another device may have changed that person since. */
  protected get changedChoices(): RowChange[] {
    const { list } = this.manager.model;
    return this.choices
      .filter(({ isOn, wasOn }) => isOn !== wasOn)
      .map(({ row, isOn }) => ({ row: list.find(row) ?? row, isOn }));
  }

  protected isDone(row: AttendeeRow): boolean {
    return row.IsAttended && (!this.checkout || !!row.CheckoutDate);
  }

  protected countDone(rows: AttendeeRow[]): number {
    return rows.filter((row) => this.isDone(row)).length;
  }

  protected press(): void {
    if (this.hasFamily) this.choices = this.family.map((row) => ({ row, isOn: this.isDone(row), wasOn: this.isDone(row) }));
    else this.save([{ row: this.member, isOn: !this.isDone(this.member) }]);
  }

  protected tick(choice: RowChange, click: Event): void {
    click.stopPropagation();
    choice.isOn = !choice.isOn;
  }

  protected save(changes: RowChange[]): void {
    if (this.checkout) this.manager.checkOut(changes);
    else this.manager.checkIn(changes);
  }
}
