import { tap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { isAccepted } from '@app/core/data/json-action-result';
import { ScheduleService } from '@app/events';
import type { FormUserEntryDto } from '@app/forms';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import { attendeeKey } from '../records/attendee-key';
import { type FormPerson, formPersonOf } from './check-in-form-address';
import { CheckInFormStrategy } from './check-in-form-strategy';
import { ScheduleActions } from './pending-forms';

/** People of the list at the door. */
export class ParticipantsAttendanceStrategy extends CheckInFormStrategy {
  getNextPerson(): FormPerson | undefined {
    const current = attendeeKey({ MemberId: this.page.memberId, SubmissionId: this.page.submissionId });
    const next = this.waiting?.find((row) => attendeeKey(row) !== current && !row.FormUserEntryDto);
    return next && formPersonOf(next);
  }

  updateUserEntryInStore(entry: FormUserEntryDto): void {
    this.pending.dispatch(ScheduleActions.updateMember({ payload: this.answerOfPage(entry) }));
  }

  checkIn(entry: FormUserEntryDto) {
    this.updateUserEntryInStore(entry);
    const attendances = (this.waiting ?? [this.answerOfPage(entry)]).map((row) => ({
      MemberId: row.MemberId,
      SubmissionId: row.SubmissionId,
      ScheduleId: row.ScheduleId,
      IsCheckIn: !!row.CheckinDate,
      FormUserEntryDto: row.FormUserEntryDto,
    }));
    return appInjector
      .get(ScheduleService)
      .addOrRemoveAttendance(attendances)
      .pipe(
        tellRefusal(),
        tap((result) => {
          if (isAccepted(result)) appInjector.get(ModalCommunication).announceEventAttendance({ result, attendances });
        }),
      );
  }

  onClosingDialog(): void {
    this.pending.dispatch(ScheduleActions.removeMembers());
  }

  protected override get waiting() {
    return this.page.isMultiplePeopleCheckIn ? this.pending.state.schedule.attendanceMembers : null;
  }
}
