import { MemberFieldKey } from '@app/core/enums/enums';
import type { FormFieldDto, FormUserEntryDto } from '@app/forms';
import type { FormPerson } from './check-in-form-address';
import { CheckInFormStrategy } from './check-in-form-strategy';
import { BookingActions } from './pending-forms';

/** Only collects the answers: the booking is sent by whoever opened the form. */
export class BookingFormStrategy extends CheckInFormStrategy {
  override readonly finishKey = 'quickAttendancePage.finish';

  override get hasPeople(): boolean {
    return !!this.pending.state.bookingForms.bookingWzFormDto;
  }

  override get guestName(): string {
    return this.guest ? `${this.guest.FirstName} ${this.guest.LastName}` : '';
  }

  override getCurrentMemberEntry(fields: FormFieldDto[]): Partial<FormUserEntryDto> | null {
    const { guest, current } = this;
    if (current?.FormUserEntry || !guest) return structuredClone(current?.FormUserEntry ?? null);
    const known = new Map<unknown, string | null>([
      [
        MemberFieldKey.Name,
        JSON.stringify({ firstName: guest.FirstName, lastName: guest.LastName, thirdName: '', fourthName: '' }),
      ],
      [MemberFieldKey.Email, guest.Email],
      [MemberFieldKey.Mobile, guest.Mobile],
    ]);
    const linked = fields.filter((field) => known.has(field.MemberField));
    return { FormUserFieldText: linked.map((field) => ({ FormFieldId: field.Id, Value: known.get(field.MemberField) })) };
  }

  getNextPerson(): FormPerson | undefined {
    if (!this.page.isMultiplePeopleCheckIn) return undefined;
    const next = this.entries.find((entry) => entry.MemberId !== this.page.memberId && !entry.FormUserEntry);
    return next && { memberId: next.MemberId };
  }

  updateUserEntryInStore(FormUserEntry: FormUserEntryDto): void {
    const payload = { TicketId: null, GuestDto: null, MemberId: this.page.memberId, FormUserEntry };
    this.pending.dispatch(BookingActions.updateEntryInBooking({ payload }));
  }

  checkIn(entry: FormUserEntryDto): undefined {
    this.updateUserEntryInStore(entry);
  }

  onClosingDialog(): void {
    // The answers so far stay with the booking.
  }

  private get entries() {
    return this.pending.state.bookingForms.bookingWzFormDto?.MembersEntries ?? [];
  }

  private get current() {
    return this.entries.find((entry) => entry.MemberId === this.page.memberId);
  }

  private get guest() {
    return this.page.memberId < 0 ? this.current?.GuestDto : null;
  }
}
