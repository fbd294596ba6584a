import { appInjector } from '@app/core/base/app-injector';
import { MemberEventService } from '@app/events';
import type { FormUserEntryDto } from '@app/forms';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import type { FormPerson } from './check-in-form-address';
import { CheckInFormStrategy } from './check-in-form-strategy';
import { SelfCheckInActions } from './pending-forms';

/** A member and their family. People without a record go by ids below 0 until the check-in is sent. */
export class SelfCheckInStrategy extends CheckInFormStrategy {
  override get hasPeople(): boolean {
    return !!this.pending.state.selfCheckIn;
  }

  override get guestName(): string {
    return this.waiting.find(({ MemberId }) => MemberId < 0 && MemberId === this.page.memberId)?.MemberName ?? '';
  }

  getNextPerson(): FormPerson | undefined {
    const next = this.waiting.find(
      (one) => one.MemberId !== this.page.memberId && one.Attend && !one.IsAttendedAlready && !one.FormUserEntryDto,
    );
    return next && { memberId: next.MemberId };
  }

  updateUserEntryInStore(entry: FormUserEntryDto): void {
    this.pending.dispatch(SelfCheckInActions.updateEntry({ payload: this.answerOfPage(entry) }));
  }

  checkIn(entry: FormUserEntryDto) {
    this.updateUserEntryInStore(entry);
    const MemberSelfCheckInDtos = this.waiting.map((one) => ({ ...one, MemberId: Math.max(one.MemberId, 0) }));
    const dto = { ScheduleId: this.page.scheduleId, MemberSelfCheckInDtos };
    return appInjector.get(MemberEventService).selfCheckIn(dto).pipe(tellRefusal());
  }

  onClosingDialog(): void {
    this.pending.dispatch(SelfCheckInActions.remove());
  }

  protected override get waiting() {
    return this.pending.state.selfCheckIn?.MemberSelfCheckInDtos ?? [];
  }
}
