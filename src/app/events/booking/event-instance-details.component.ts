import '@app/shared/forms/field-settings';
import { Location } from '@angular/common';
import { afterNextRender, ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { AttendeeType, EventPrivacy } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { isLoaded } from '@app/core/start/until-loaded';
import { Globals } from '@app/core/state/globals';
import { logout } from '@app/core/state/session.actions';
import { TranslateService } from '@app/core/translate/translate.service';
import { BookingDirective } from '@app/shared/event-card/booking.directive';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { TrackAnchorLinksDirective } from '@app/shared/layout/track-anchor-links.directive';
import { MapEmbedComponent } from '@app/shared/map/map-embed.component';
import { PendingApprovalAlertComponent } from '@app/shared/messages/pending-approval-alert.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { SafePipe } from '@app/shared/pipes/safe.pipe';
import { ListSessionsComponent } from '@app/shared/sessions/list-sessions.component';
import { EventDateTimeComponent } from '../lines/event-date-time.component';
import { EventNameComponent } from '../lines/event-name.component';
import { quickAttendanceUrl } from '../lists/occurrence-links';
import type { EventInstanceDetailsVm } from './booking-records';
import { BookingEventComponent } from './form/booking-event.component';
import { OccurrencePageManager } from './occurrence-page.manager';
import { OccurrenceToolsComponent } from './occurrence-tools.component';
import { BookingPaymentComponent } from './payment/booking-payment.component';
import { StoredBookingComponent } from './stored-booking.component';

/** The page of one occurrence, for staff, members and visitors. Each step of a booking is loaded when it is reached. */
@Component({
  imports: [
    BookingDirective,
    BookingEventComponent,
    BookingPaymentComponent,
    EventDateTimeComponent,
    EventNameComponent,
    IconComponent,
    ListSessionsComponent,
    MapEmbedComponent,
    OccurrenceToolsComponent,
    PendingApprovalAlertComponent,
    PnCurrencyPipe,
    SafePipe,
    SrcDirective,
    StoredBookingComponent,
    TrackAnchorLinksDirective,
    TranslatePipe,
  ],
  providers: [OccurrencePageManager],
  templateUrl: './event-instance-details.component.html',
  styleUrl: './event-instance-details.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventInstanceDetailsComponent extends BaseComponent implements GuardedPage {
  protected readonly manager = inject(OccurrencePageManager);
  protected readonly history = inject(Location);
  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  protected readonly isPendingApproval = !!inject(Globals).currentUserSettingsVm?.IsPendingApproval;
  protected readonly isBackBtnVisible = this.manager.isLoggedIn && !!inject(PreviousRouteService).getPreviousUrl();
  protected readonly tileLabels = { from: 'common.fromDate', to: 'common.endDate' };
  protected readonly noAttendee = AttendeeType.NoAttendee;
  protected readonly forAll = EventPrivacy.Public;
  protected readonly hasTools = isLoaded(() => import('./occurrence-tools.component'));
  protected readonly hasForm = isLoaded(() => import('./form/booking-event.component'));
  protected readonly hasPayment = isLoaded(() => import('./payment/booking-payment.component'));
  protected readonly hasBooking = isLoaded(() => import('./stored-booking.component'));
  /** By their names in the template: named as classes they would come with the page. */
  @ViewChild('newBooking') private readonly newBooking?: BookingEventComponent;
  @ViewChild('payment') private readonly payment?: BookingPaymentComponent;
  private readonly navigation = inject(PnNavigation);
  private readonly router = inject(Router);
  private readonly translate = inject(TranslateService);

  constructor() {
    super();
    this.clearBodyContentWithoutSkeleton();
    // Whoever reads the page first finds the form ready.
    afterNextRender(() => this.hasForm());
  }

  canDeactivate(): boolean | Observable<boolean> {
    // The menu can be pressed while the card is being charged, and whoever leaves wouldn't learn that it was declined.
    // "Log Out" goes on all the same: nobody must stay signed in on a shared computer.
    if (this.payment?.attempts.isRunning) return this.router.currentNavigation()?.extras.info === logout;
    return this.newBooking?.changes.canDeactivate() ?? true;
  }

  protected attendeeTypeName(type: AttendeeType): string {
    return this.translate.attendanceTypes.find(({ Key }) => Key === type)?.Value ?? '';
  }

  protected whyClosed({ NumberOfAvailableSeats: seats, IsBookingDisabled }: EventInstanceDetailsVm): string {
    if (seats === 0) return 'eventBookingPage.fullyBooked';
    return IsBookingDisabled ? 'eventBookingPage.bookingDisabled' : 'eventBookingPage.bookingOver';
  }

  protected quickAttendance(scheduleId: number): void {
    void this.navigation.navigate(quickAttendanceUrl(scheduleId));
  }
}
