import { Directive, inject, Input } from '@angular/core';
import { Security } from '@app/core/constants/security';
import { Globals } from '@app/core/state/globals';
import { Occurrence } from './occurrence';
import { OccurrenceItem } from './occurrence-item';

/** Holds what books a place: it shows to whom the occurrence is open. */
@Directive({ selector: '[booking]', exportAs: 'bookingInstance' })
export class BookingDirective extends OccurrenceItem {
  @Input({ required: true }) booking!: Occurrence | null | undefined;
  private readonly globals = inject(Globals);

  /** Members and visitors book for themselves; staff need the right to. */
  get hasPermission(): boolean {
    const isStaff = !!this.globals.currentUserSettingsVm && !this.globals.memberAccess;
    return !isStaff || this.holds(Security.Permissions.Booking);
  }

  protected isAllowed(): boolean {
    return !!this.booking?.IsAllowedForBooking && !this.booking.IsFullyBooked && this.hasPermission;
  }
}
