import { DestroyRef, Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { Security } from '@app/core/constants/security';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { TranslateService } from '@app/core/translate/translate.service';
import { Occurrence } from '@app/shared/event-card/occurrence';
import { OccurrenceItem } from '@app/shared/event-card/occurrence-item';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ScheduleService } from '../records/schedule.service';

/** Deletes one occurrence, stored or not, after asking. */
@Directive({ selector: '[deleteInstance]', exportAs: 'deleteInstance' })
export class DeleteInstanceDirective extends OccurrenceItem {
  @Input({ required: true }) deleteInstance!: Occurrence | null | undefined;
  /** Off: the page itself calls `deleteInstanceFn`. */
  @Input() directAction = true;
  @Output() readonly onDeleted = new EventEmitter<JsonActionResult>();
  private readonly service = inject(ScheduleService);
  private readonly location = inject(LocationUtility);
  private readonly formats = inject(DateFormatService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  deleteInstanceFn({ ScheduleId, EventId, Name, Date: date, IsBookingEvent }: Occurrence): void {
    const sentences = ['eventBookingPage.deleteOccurrenceMsg', 'events.deletedWithIt'];
    if (IsBookingEvent) sentences.push('events.nobodyIsTold');
    const day = this.formats.getDateFormat(date.slice(0, 10), 'ddd dd MMM yyyy');
    const which = this.translate.instantHtml('common.labelled', { label: Name, value: day });
    this.requests.confirmAndSave(
      { msg: [which, ...sentences.map((key) => this.translate.instant(key))].join('<br>') },
      () =>
        ScheduleId > 0 ? this.service.deleteSchedule(ScheduleId) : this.service.deleteVirtualSchedule(EventId, date.slice(0, 10)),
      (answer) => {
        // The occurrence's own page has nothing left to load.
        const isOnOwnPage = this.location.currentUrl.includes('/event/');
        this.onDeleted.emit(answer);
        if (!isOnOwnPage) this.service.announceChanged(answer);
      },
    );
  }

  protected isAllowed(): boolean {
    return !!this.deleteInstance?.EventId && this.holds(Security.Permissions.Delete);
  }

  protected override run(): void {
    if (this.directAction && this.deleteInstance) this.deleteInstanceFn(this.deleteInstance);
  }
}
