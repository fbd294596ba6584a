import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { RoleType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { QuickAttendanceVm } from '@app/events';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { AddPeopleDialogComponent } from './add-people-dialog.component';
import { type DoorFigures, GuestsCountDialogComponent } from './guests-count-dialog.component';
import { ListMembersManager } from './list-members.manager';

@Component({
  selector: 'pn-add-people',
  imports: [IconComponent, MatMenuModule, TranslatePipe],
  template: `
    @let label = 'eventBookingPage.AddPeople' | translate;
    <button
      type="button"
      class="icon-button"
      [title]="label"
      [attr.aria-label]="label"
      [matMenuTriggerFor]="menu"
      (menuOpened)="manager.learnForm()"
    >
      <pn-icon icon="user-plus" />
    </button>
    <mat-menu #menu="matMenu">
      <button type="button" mat-menu-item (click)="manager.onItsDay(addNewPerson)">
        {{ 'common.addNewPerson' | translate }}
      </button>
      <button type="button" mat-menu-item (click)="manager.onItsDay(addPeople)">{{ label }}</button>
      <button type="button" mat-menu-item (click)="manager.onItsDay(addGuests)">
        {{ 'quickAttendancePage.addGuests' | translate }}
      </button>
    </mat-menu>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddPeopleComponent implements DoorFigures {
  @Input({ required: true }) schedule!: QuickAttendanceVm;
  /** Emits before the number of guests is edited, so that the page can load the newest one. */
  @Output() readonly guestsOpened = new EventEmitter<void>();

  protected readonly manager = inject(ListMembersManager);
  private readonly user = inject(Globals).currentUserSettingsVm;
  private readonly dialogs = inject(DialogUtilityService);
  private readonly modals = inject(PnModalService);

  /** Counts everybody, whatever the filter. Undefined for group leaders, whose list holds only the people of their own groups. */
  get attendedCount(): number | undefined {
    const isLeader = this.user?.SecurityRoleType === RoleType.GroupLeader;
    return isLeader ? undefined : this.manager.model.list.rows.filter(({ IsAttended }) => IsAttended).length;
  }

  protected readonly addNewPerson = (): void => {
    this.manager.newcomerFormId = this.schedule.CheckInFormId;
    const hasForm = this.schedule.CheckInFormId ? '&hasForm=true' : '';
    this.modals.openModal(`${Actions.Core.Member.newMember}?isQuickAdd=true&addingPlace=quickAttendance${hasForm}`);
  };

  protected readonly addPeople = (): void => {
    const dialog = this.dialogs.openDialog<AddPeopleDialogComponent, string>(AddPeopleDialogComponent, this.schedule, 'md');
    dialog.afterClosed().subscribe((formUrl) => formUrl && this.modals.openModal(formUrl));
  };

  protected readonly addGuests = (): void => {
    this.guestsOpened.emit();
    const dialog = this.dialogs.openDialog<GuestsCountDialogComponent, number>(GuestsCountDialogComponent, this);
    dialog.afterClosed().subscribe((count) => {
      if (typeof count === 'number') this.schedule.UnknownAttendees = count;
    });
  };
}
