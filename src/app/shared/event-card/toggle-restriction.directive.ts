import { Directive, inject, Input } from '@angular/core';
import { Security } from '@app/core/constants/security';
import { Occurrence } from './occurrence';
import { OccurrenceService } from './occurrence.service';
import { OccurrenceItem } from './occurrence-item';

/** Lifts or restores the days within which people may register for one occurrence. */
@Directive({ selector: '[pnToggleRestriction]' })
export class ToggleRestrictionDirective extends OccurrenceItem {
  @Input({ required: true }) pnToggleRestriction!: Occurrence | null | undefined;
  private readonly service = inject(OccurrenceService);

  protected isAllowed(): boolean {
    return !!this.pnToggleRestriction?.IsBookingEvent && this.holds(Security.Permissions.Edit);
  }

  protected override run(): void {
    const occurrence = this.pnToggleRestriction!;
    this.service
      .toggleScheduleDaysRestrictions(occurrence)
      .subscribe(() => (occurrence.IsRestrictionRemoved = !occurrence.IsRestrictionRemoved));
  }
}
