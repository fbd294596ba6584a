import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { type QuickAttendanceVm, ScheduleService } from '@app/events';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

/** The current figures of the check-in desk. They are read at each redraw, since other devices change them too. */
export interface DoorFigures {
  readonly schedule: QuickAttendanceVm;
  /** The number of people who are there. Undefined when this device doesn't know them all. */
  readonly attendedCount?: number;
}

/** Edits the number of guests without a name. Closes with the number that was saved. */
@Component({
  imports: [
    DecimalFieldDirective,
    FormsModule,
    MainButtonDirective,
    MobileActionDirective,
    ModalTemplateComponent,
    TranslatePipe,
  ],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'quickAttendancePage.addGuests' | translate }}</ng-container>
    <div content class="text-center">
      <!-- A tap selects the number. Otherwise it could put the cursor before the "0", and typing "3" would give "30". -->
      <input
        #count
        id="guest-count"
        class="pn-input mx-auto text-center"
        pnDecimal
        inputmode="numeric"
        cdkFocusInitial
        [(ngModel)]="typed"
        (blur)="typed = guestCount"
        (click)="count.select()"
      />
      <label for="guest-count" class="d-block mt-2"
        ><b>({{ 'quickAttendancePage.numberOFGuests' | translate }})</b></label
      >
      @let attended = data.attendedCount;
      @if (attended !== undefined) {
        <p class="mt-3 mb-0">
          <span [innerHTML]="'quickAttendancePage.checkedInCount' | translate: { count: attended }"></span><br />
          <span [innerHTML]="'quickAttendancePage.totalAttendance' | translate: { count: attended + total }"></span>
        </p>
      }
    </div>
    <ng-container ngProjectAs="[actions]">
      <button mainButton type="button" class="btn btn-primary" mobileAction [disabled]="requests.isSaving" (click)="update()">
        {{ 'common.update' | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  styles: `
    input {
      max-width: 150px;
      font-size: var(--text-xl);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GuestsCountDialogComponent extends OperationDialog<DoorFigures> {
  /** The number of guests when the dialog opened. Guests whom other devices count meanwhile are added to what is typed here. */
  private readonly countedFrom = this.data.schedule.UnknownAttendees;
  protected typed: number | null = this.countedFrom;
  private readonly service = inject(ScheduleService);

  protected get guestCount(): number {
    return Math.max(Math.floor(this.typed ?? 0), 0);
  }

  protected get total(): number {
    return Math.max(this.guestCount + this.data.schedule.UnknownAttendees - this.countedFrom, 0);
  }

  protected update(): void {
    const { countedFrom: CountedFrom, guestCount: UnknownAttendeesCount, total } = this;
    const request = { ScheduleId: this.data.schedule.ScheduleId, UnknownAttendeesCount, CountedFrom };
    this.perform(this.service.updateUnknownAttendeesCount(request), () => this.closeDialog(total));
  }
}
