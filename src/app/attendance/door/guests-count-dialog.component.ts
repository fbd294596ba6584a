import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { type QuickAttendanceVm, ScheduleService } from '@app/events';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

/** Closes with the number that was saved. */
@Component({
  imports: [FormsModule, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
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
        [(ngModel)]="typed"
        (blur)="typed = guestCount"
        (keydown.enter)="update()"
      />
      <label for="guest-count" class="d-block mt-2"
        ><b>({{ 'quickAttendancePage.numberOFGuests' | translate }})</b></label
      >
      <p class="mt-3 mb-0">
        <span [innerHTML]="'quickAttendancePage.checkedInCount' | translate: { count: data.attended }"></span><br />
        <span [innerHTML]="'quickAttendancePage.totalAttendance' | translate: { count: data.attended + guestCount }"></span>
      </p>
    </div>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-primary" mobileAction [disabled]="requests.isSaving" (click)="update()">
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
export class GuestsCountDialogComponent extends OperationDialog<{ schedule: QuickAttendanceVm; attended: number }> {
  protected typed: number | null = this.data.schedule.UnknownAttendees;
  private readonly service = inject(ScheduleService);

  constructor() {
    super('GuestsCountDialogComponent');
  }

  protected get guestCount(): number {
    return Math.max(Math.floor(this.typed ?? 0), 0);
  }

  protected update(): void {
    const request = { ScheduleId: this.data.schedule.ScheduleId, UnknownAttendeesCount: this.guestCount };
    this.perform(this.service.updateUnknownAttendeesCount(request), () => this.closeDialog(request.UnknownAttendeesCount));
  }
}
