import { fromCents } from '@app/core/utilities/money';
import { isGuest, nameOf } from '../communication/addressees';
import type { Call } from '../framework/call';
import { logRegistration, RegistrationChange, RegistrationLogStatus } from '../reports/registration-log';
import { holderOf, Places } from './places';
import type { OpenBooking } from './scope';

export function logEntry(
  call: Pick<Call, 'store' | 'churchService'>,
  { booking, occurrence, places }: Omit<OpenBooking, 'call'>,
  Status: RegistrationLogStatus,
  cents: number,
): RegistrationChange {
  const People = places
    .map((place) => holderOf(call.store, place))
    .map((one) => ({
      MemberId: isGuest(one) ? null : one.Id,
      MemberName: nameOf(call, one),
      MemberMobile: one.Mobile ?? '',
      MemberEmail: one.Email,
    }));
  return {
    RegistrationId: booking.Id,
    EventName: occurrence.Name,
    EventDate: occurrence.StartsOn,
    Status,
    Amount: fromCents(cents),
    People,
  };
}

/** The amount is what the places cost or, after a payment, what is paid so far. */
export function log(
  open: OpenBooking,
  status: keyof typeof RegistrationLogStatus,
  cents: number,
  places: Places = open.places,
): void {
  logRegistration(open.call, logEntry(open.call, { ...open, places }, RegistrationLogStatus[status], cents));
}
