import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { AttendeeType, FrequencyType } from '@app/core/enums/enums';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { UrlFactoryService } from '@app/core/services/url-factory.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { BookingDirective } from '@app/shared/event-card/booking.directive';
import type { Occurrence } from '@app/shared/event-card/occurrence';
import { OccurrenceService } from '@app/shared/event-card/occurrence.service';
import { OpenEventShareLinkDialogDirective } from '@app/shared/event-card/open-event-share-link-dialog.directive';
import { ToggleBookingDirective } from '@app/shared/event-card/toggle-booking.directive';
import { ToggleRestrictionDirective } from '@app/shared/event-card/toggle-restriction.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventHelper } from '../lists/event-helper';
import { getSelfCheckQRCodeObj, isShareable, OccurrenceLinks, quickAttendanceUrl } from '../lists/occurrence-links';
import { OccurrenceCardVm } from '../occurrence-card-vm';
import { EventService } from '../records/event.service';
import { EventDetailsVm } from '../records/event-views';
import { EventHeaderComponent } from './event-header.component';
import { EventInfoComponent } from './event-info.component';
import { InstancesListComponent } from './instances-list.component';

const EVENTS_LIST = '/Core/Event';

/** The staff's page of one event, from which everything is done with it. */
@Component({
  imports: [
    BookingDirective,
    EventHeaderComponent,
    EventInfoComponent,
    IconComponent,
    InstancesListComponent,
    MatMenuModule,
    ModalTemplateComponent,
    OpenEventShareLinkDialogDirective,
    ToggleBookingDirective,
    ToggleRestrictionDirective,
    TranslatePipe,
  ],
  templateUrl: './event-details.component.html',
  styles: `
    .columns {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-items: start;
      gap: var(--space-3);
    }
    @media (width >= 768px) {
      .two {
        grid-template-columns: repeat(2, minmax(0, 1fr));
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventDetailsComponent extends BaseComponent implements OnInit {
  protected event?: EventDetailsVm;
  /** The occurrence of a one-time event. */
  protected eventInstance?: OccurrenceCardVm;
  protected readonly noAttendee = AttendeeType.NoAttendee;
  protected readonly isShareable = isShareable;
  protected readonly dialogs = inject(DialogService);
  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly events = inject(EventService);
  private readonly occurrences = inject(OccurrenceService);
  private readonly helper = inject(EventHelper);
  private readonly history = inject(Location);
  private readonly hub = inject(ModalCommunication);
  private readonly links = inject(OccurrenceLinks);
  private readonly modals = inject(PnModalService);
  private readonly navigation = inject(PnNavigation);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly route = inject(ActivatedRoute);
  private readonly titles = inject(ContentTitleService);
  private readonly translate = inject(TranslateService);
  private readonly urls = inject(UrlFactoryService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loading?: Subscription;

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.listen(this.route.params, ({ id }) => this.load(Number(id)));
    this.requests.listen(this.hub.eventUpdatedAnnounced$, () => this.event && this.load(this.event.Id));
  }

  protected bookOnEvent(): void {
    this.leaveFor(({ ScrambledScheduleId }) => this.links.eventPageUrl(ScrambledScheduleId!));
  }

  protected quickAttendance(): void {
    this.leaveFor(({ ScheduleId }) => quickAttendanceUrl(ScheduleId));
  }

  protected reports(event: EventDetailsVm): void {
    void this.navigation.navigate(
      `/Meetings/Report/${event.EventHeaderItems.IsRecurrence ? 'Recurring' : 'Instance'}/${event.Id}`,
    );
  }

  protected openEventVolunteers(event: EventDetailsVm): void {
    this.modals.openModal(`eventVolunteers/${event.Id}`);
  }

  protected viewEventParticipants(event: EventDetailsVm): void {
    this.modals.openModal(
      this.urls.getEventParticipantsUrl(
        event.Id,
        event.AttendeeType,
        event.IsBookingEnabled,
        event.IsBookingPerSchedules,
        event.IsAllowPayment,
      ),
    );
  }

  protected editEvent(event: EventDetailsVm): void {
    this.modals.openModal(`/Meetings/Schedule/Edit/${event.Id}`);
  }

  protected copyEvent(event: EventDetailsVm): void {
    this.modals.openModal(`/Meetings/Schedule/New/${event.Id}`);
  }

  protected showCheckInCode(occurrence: OccurrenceCardVm): void {
    void this.dialogs.openFeatureDialog('qrCode', { ...getSelfCheckQRCodeObj(occurrence), nestedQRTitleKey: undefined });
  }

  protected deleteEvent(event: EventDetailsVm): void {
    const msgKey = event.EventHeaderItems.IsRecurrence
      ? 'events.deleteRecurringEventConfirmMsg'
      : 'events.deleteOneTimeEventConfirmMsg';
    const sentences = [msgKey, 'events.deletedWithIt'];
    if (event.IsBookingEnabled) sentences.push('events.nobodyIsTold');
    const msg = sentences.map((key) => this.translate.instant(key)).join('<br>');
    this.requests.confirmAndSave(
      { msg },
      () => this.events.deleteEvent(event.Id),
      () => this.backToEventsListPage(),
    );
  }

  protected backToEventsListPage(): void {
    const cameFromList = this.previousRoute.getPreviousUrl().split('?')[0].endsWith(EVENTS_LIST);
    if (cameFromList) this.history.back();
    else void this.navigation.navigate(EVENTS_LIST, true);
  }

  private load(id: number): void {
    this.loading?.unsubscribe();
    this.loading = this.requests.load(this.events.getEventDetails(id), (event) => {
      if (!event) return;
      const header = event.EventHeaderItems;
      header.DetailsPartOne = this.helper.setPartOneTranslatedValues(
        header.DetailsPartOne,
        header.RecurrenceType,
        header.WeeksInterval,
      );
      if (header.RecurrenceType === FrequencyType.Daily) header.DetailsPartTwo ||= this.translate.instant('common.noEndDate');
      this.titles.changeTitle({ headerText: header.EventName, internalId: '', isFirstLoad: false });
      this.event = event;
      this.eventInstance = header.IsRecurrence ? undefined : event.InstancesViewModels?.[0];
    });
  }

  private leaveFor(address: (occurrence: Occurrence) => string): void {
    if (!this.eventInstance) return;
    this.requests.ask(
      this.occurrences.ensureStored(this.eventInstance),
      (stored) => void this.navigation.navigate(address(stored)),
    );
  }
}
