import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { type QuickAttendanceVm, ScheduleService } from '@app/events';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

/** The door's figures as they are at each moment, since other devices change them too. */
export interface DoorFigures {
  readonly schedule: QuickAttendanceVm;
  readonly attendedMembersTotalCount: number;
}

/** Closes with the number that was saved. */
@Component({
  imports: [FormsModule, MainButtonDirective, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'quickAttendancePage.addGuests' | translate }}</ng-container>
    <div content class="text-center">
      <input
        id="guest-count"
        class="pn-input mx-auto text-center"
        type="number"
        inputmode="numeric"
        min="0"
        cdkFocusInitial
        [ngModel]="typed === undefined ? known : typed"
        (ngModelChange)="count($event)"
        (blur)="tidy()"
      />
      <label for="guest-count" class="d-block mt-2"
        ><b>({{ 'quickAttendancePage.numberOFGuests' | translate }})</b></label
      >
      <p class="mt-3 mb-0">
        <span [innerHTML]="'quickAttendancePage.checkedInCount' | translate: { count: data.attendedMembersTotalCount }"></span
        ><br />
        <span
          [innerHTML]="'quickAttendancePage.totalAttendance' | translate: { count: data.attendedMembersTotalCount + guestCount }"
        ></span>
      </p>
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
      appearance: textfield;

      &::-webkit-inner-spin-button {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GuestsCountDialogComponent extends OperationDialog<DoorFigures> {
  /** Until somebody types, the field shows what is known. */
  protected typed?: number | null;
  private countedFrom = 0;
  private readonly service = inject(ScheduleService);

  protected get known(): number {
    return this.data.schedule.UnknownAttendees;
  }

  protected get guestCount(): number {
    return this.typed === undefined ? this.known : Math.max(Math.floor(this.typed ?? 0), 0);
  }

  protected count(typed: number | null): void {
    if (this.typed === undefined) this.countedFrom = this.known;
    this.typed = typed;
  }

  protected tidy(): void {
    if (this.typed !== undefined) this.typed = this.guestCount;
  }

  protected update(): void {
    const { ScheduleId } = this.data.schedule;
    const CountedFrom = this.typed === undefined ? this.known : this.countedFrom;
    const request = { ScheduleId, UnknownAttendeesCount: this.guestCount, CountedFrom };
    // What others counted meanwhile is added to it.
    const total = Math.max(this.guestCount + this.known - CountedFrom, 0);
    this.perform(this.service.updateUnknownAttendeesCount(request), () => this.closeDialog(total));
  }
}
