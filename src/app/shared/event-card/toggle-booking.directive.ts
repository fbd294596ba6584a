import { Directive, inject, Input } from '@angular/core';
import { Security } from '@app/core/constants/security';
import { Occurrence } from './occurrence';
import { OccurrenceService } from './occurrence.service';
import { OccurrenceItem } from './occurrence-item';

/** Opens or closes the registration for one occurrence. */
@Directive({ selector: '[toggleBooking]' })
export class ToggleBookingDirective extends OccurrenceItem {
  @Input({ required: true }) toggleBooking!: Occurrence | null | undefined;
  private readonly service = inject(OccurrenceService);

  protected isAllowed(): boolean {
    return !!this.toggleBooking?.IsBookingEvent && this.holds(Security.Permissions.Edit);
  }

  protected override run(): void {
    const occurrence = this.toggleBooking!;
    this.service
      .toggleScheduleBooking(occurrence)
      .subscribe(() => (occurrence.IsBookingDisabled = !occurrence.IsBookingDisabled));
  }
}
