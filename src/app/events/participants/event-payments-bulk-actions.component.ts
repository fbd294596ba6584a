import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { SendByDirective } from '@app/communication';
import { type Channel, CHANNELS } from '@app/shared/dialogs/message-channels';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import type { TicketPaymentsFilter } from '../records/event.service';
import {
  PeopleTicketPaymentBulkOperationService,
  TICKET_PAYMENTS_CONTROLLER,
} from './people-ticket-payment-bulk-operation.service';

/** What is done with the selected bookings; with none selected, the export of all. */
@Component({
  selector: 'pn-event-payments-bulk-actions',
  imports: [BulkButtonComponent, IconComponent, MatMenuModule, SendByDirective, TranslatePipe],
  template: `@if (displayBulkAction) {
      <pn-bulk-button [menu]="menu" />
    } @else {
      <button type="button" class="icon-button" [title]="'common.export' | translate" (click)="export()">
        <pn-icon icon="arrow-alt-to-bottom" />
      </button>
    }
    <mat-menu #menu="matMenu">
      <button type="button" mat-menu-item (click)="export()">
        <pn-icon icon="arrow-alt-to-bottom" />{{ 'common.export' | translate }}
      </button>
      @for (channel of channels; track channel.name) {
        <ng-template
          [sendBy]="channel"
          hideCommunicateWithFilter
          [actionUrl]="recipientsUrls[channel.name]"
          (getFilter)="$event.next(currentFilter())"
          (afterSend)="clearSelection.emit()"
        >
          <button type="button" mat-menu-item><pn-icon [icon]="channel.icon" />{{ channel.textKey | translate }}</button>
        </ng-template>
      }
      <button type="button" mat-menu-item (click)="resend()">
        <pn-icon icon="share" />{{ 'eventParticipants.resendConfirmation' | translate }}
      </button>
    </mat-menu>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventPaymentsBulkActionsComponent {
  /** Gives the filter and the selection as they are at that moment. */
  @Input({ required: true }) currentFilter!: () => TicketPaymentsFilter;
  @Input() displayBulkAction = false;
  @Output() readonly clearSelection = new EventEmitter<void>();

  protected readonly channels = CHANNELS;
  protected readonly recipientsUrls: Record<Channel['name'], string> = {
    sms: `${TICKET_PAYMENTS_CONTROLLER}/GetSmsRecipients`,
    email: `${TICKET_PAYMENTS_CONTROLLER}/GetEmailRecipients`,
    notification: `${TICKET_PAYMENTS_CONTROLLER}/GetNotificationRecipients`,
  };
  private readonly service = inject(PeopleTicketPaymentBulkOperationService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected export(): void {
    this.service.exportTicketPayments(this.currentFilter());
    this.clearSelection.emit();
  }

  protected resend(): void {
    this.requests.save(this.service.resendBookingEmail(this.currentFilter()), undefined, {
      unanswered: 'communication.mayHaveGoneOut',
    });
    this.clearSelection.emit();
  }
}
