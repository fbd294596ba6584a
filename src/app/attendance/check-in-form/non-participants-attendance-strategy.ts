import { tap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { isAccepted } from '@app/core/data/json-action-result';
import { ScheduleService } from '@app/events';
import type { FormUserEntryDto } from '@app/forms';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { FormPerson } from './check-in-form-address';
import { CheckInFormStrategy } from './check-in-form-strategy';
import { ScheduleActions } from './pending-forms';

/** People who are not on the occurrence's list yet. */
export class NonParticipantsAttendanceStrategy extends CheckInFormStrategy {
  getNextPerson(): FormPerson | undefined {
    const next = this.waiting?.find((one) => one.MemberId !== this.page.memberId && !one.FormUserEntry);
    return next && { memberId: next.MemberId };
  }

  updateUserEntryInStore(FormUserEntry: FormUserEntryDto): void {
    this.pending.dispatch(ScheduleActions.updateNonParticipant({ payload: { MemberId: this.page.memberId, FormUserEntry } }));
  }

  checkIn(FormUserEntry: FormUserEntryDto) {
    this.updateUserEntryInStore(FormUserEntry);
    const MemberEntries = this.waiting ?? [{ MemberId: this.page.memberId, FormUserEntry }];
    return appInjector
      .get(ScheduleService)
      .addNonParticipantsAttendance({ ScheduleId: this.page.scheduleId, MemberEntries })
      .pipe(
        tap((answer) => {
          if (isAccepted(answer)) appInjector.get(ModalCommunication).announceAddedNonParticipantsAttendance(answer);
        }),
      );
  }

  onClosingDialog(): void {
    this.pending.dispatch(ScheduleActions.removeNonParticipants());
  }

  protected override get waiting() {
    return this.page.isMultiplePeopleCheckIn ? this.pending.state.schedule.nonParticipantsAttendance?.MemberEntries : undefined;
  }
}
