import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { AttendeeType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { CardLayoutComponent } from '@app/shared/card-layout/card-layout.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { BookingDirective } from '@app/shared/event-card/booking.directive';
import { EditInstanceDirective } from '@app/shared/event-card/edit-instance.directive';
import { OccurrenceService } from '@app/shared/event-card/occurrence.service';
import { OpenEventShareLinkDialogDirective } from '@app/shared/event-card/open-event-share-link-dialog.directive';
import { ToggleBookingDirective } from '@app/shared/event-card/toggle-booking.directive';
import { ToggleRestrictionDirective } from '@app/shared/event-card/toggle-restriction.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventDateTimeComponent } from '../lines/event-date-time.component';
import { EventNameComponent } from '../lines/event-name.component';
import { OccurrenceCardVm } from '../occurrence-card-vm';
import { DeleteInstanceDirective } from './delete-instance.directive';
import { EventInfoIconsComponent } from './event-info-icons.component';
import { getSelfCheckQRCodeObj, isShareable, OccurrenceLinks, quickAttendanceUrl } from './occurrence-links';

interface Card extends OccurrenceCardVm {
  /** Another page is being opened. */
  isActionsDisabled: boolean;
  isShareVisible: boolean;
}

/** Occurrences of events, one card each, with what staff can do with them. */
@Component({
  selector: 'pn-instance-card',
  imports: [
    BookingDirective,
    CardLayoutComponent,
    DeleteInstanceDirective,
    EditInstanceDirective,
    EventDateTimeComponent,
    EventInfoIconsComponent,
    EventNameComponent,
    MatMenuItem,
    NoDataResultComponent,
    OpenEventShareLinkDialogDirective,
    ToggleBookingDirective,
    ToggleRestrictionDirective,
    TranslatePipe,
  ],
  templateUrl: './instance-card.component.html',
  styleUrl: './event-row.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InstanceCardComponent {
  @Input() widthClass = '';
  @Input() showIcons = false;
  /** Off where all cards are of one event, and so of one colour. */
  @Input() showMarker = true;
  @Input() isGroupLeaderCanEditEvent?: boolean;

  protected cards: Card[] = [];
  protected readonly noAttendee = AttendeeType.NoAttendee;
  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly dialogs = inject(DialogService);
  private readonly links = inject(OccurrenceLinks);
  private readonly modals = inject(PnModalService);
  private readonly navigation = inject(PnNavigation);
  private readonly service = inject(OccurrenceService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  @Input() set instances(instances: readonly OccurrenceCardVm[] | null | undefined) {
    this.cards = (instances ?? []).map((one) => ({ ...one, isActionsDisabled: false, isShareVisible: isShareable(one.Privacy) }));
  }

  protected bookNow(card: Card): void {
    this.leaveFor(card, () => this.links.eventPageUrl(card.ScrambledScheduleId!));
  }

  protected quickAttendance(card: Card): void {
    this.leaveFor(card, () => quickAttendanceUrl(card.ScheduleId));
  }

  protected showEventParticipants(card: Card): void {
    this.modals.openModal(this.links.participantsUrl(card));
  }

  protected openEventVolunteers(card: Card): void {
    this.requests.ask(this.service.ensureStored(card), () =>
      this.modals.openModal(`eventVolunteers/${card.EventId}?sid=${card.ScheduleId}`),
    );
  }

  /** Through the dialog's own chunk, so that a page of cards doesn't load the encoder. */
  protected showCheckInCode(card: Card): void {
    void this.dialogs.openFeatureDialog('qrCode', getSelfCheckQRCodeObj(card));
  }

  private leaveFor(card: Card, address: () => string): void {
    card.isActionsDisabled = true;
    const stored = this.service.ensureStored(card).pipe(finalize(() => (card.isActionsDisabled = false)));
    this.requests.ask(stored, () => void this.navigation.navigate(address()));
  }
}
