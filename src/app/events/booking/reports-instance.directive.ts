import { Directive, inject, Input } from '@angular/core';
import { Security } from '@app/core/constants/security';
import { AttendeeType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { OccurrenceItem } from '@app/shared/event-card/occurrence-item';
import type { OccurrenceCardVm } from '../occurrence-card-vm';

/** Leads to the attendance report of an event that takes no registrations. */
@Directive({ selector: '[reportsInstance]', exportAs: 'reportsInstance' })
export class ReportsInstanceDirective extends OccurrenceItem {
  @Input({ required: true }) reportsInstance!: OccurrenceCardVm;
  @Input() directAction = true;
  private readonly navigation = inject(PnNavigation);

  protected isAllowed(): boolean {
    const { IsBookingEvent, IsAllowedForBooking, AttendeeType: attendees } = this.reportsInstance;
    return (
      this.holds(Security.Permissions.Reports) && !IsBookingEvent && !IsAllowedForBooking && attendees !== AttendeeType.NoAttendee
    );
  }

  protected override run(): void {
    const { IsRecurrence, EventId } = this.reportsInstance;
    if (this.directAction)
      void this.navigation.navigate(`/Meetings/Report/${IsRecurrence ? 'Recurring' : 'Instance'}/${EventId}`);
  }
}
