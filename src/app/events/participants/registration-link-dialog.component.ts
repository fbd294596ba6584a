import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { bookingPath } from './booking-row-actions';

export interface RegistrationLinkDialogData {
  scrambledScheduleId: string;
  scrambledBookingId: string;
  displayName: string;
  isGuest: boolean;
}

/** The link by which its holder opens a booking; a guest's leads to the public page. */
@Component({
  imports: [LinkFieldComponent, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <span title>{{ 'eventBookingPage.registrationLink' | translate }}</span>
    <pn-link-field
      content
      shareable
      [label]="'embed.calendarLink' | translate"
      [text]="link"
      [shareTitle]="data.displayName"
      [fileName]="data.displayName + ' ' + ('eventBookingPage.registrationLink' | translate)"
    />
    <div actions>
      <button type="button" class="btn btn-light" (click)="closeDialog()">{{ 'common.close' | translate }}</button>
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegistrationLinkDialogComponent extends OperationDialog<RegistrationLinkDialogData> {
  protected readonly link = joinAddress(
    inject(Globals).currentUserSettingsVm?.FullDomainName ?? '',
    bookingPath(this.data.isGuest ? 'events' : 'event', this.data.scrambledScheduleId, this.data.scrambledBookingId),
  );
}
