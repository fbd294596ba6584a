/*
 * Shows a dialog that hands out one occurrence as a link, as social sharing, as a frame code and
 * as a check-in code. Its fields are worked out once from the dialog's `data` when the component
 * is created, and they build on each other: the link is joined first, then the frame code wraps
 * it. The template decides which of them appear: the frame code is left out under `memberAccess`,
 * and the check-in code needs its flag in the data.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { QRCodeContentComponent } from '@app/shared/qr-code/qr-code-content.component';
import { QrCodeData, selfCheckInCode } from '@app/shared/qr-code/qr-code-data';
import { SocialShareComponent } from '@app/shared/social-share/social-share.component';
import { eventFrameCode } from './frame-code';

/**
 * The two scrambled ids are not interchangeable: `scrambledScheduleId` ends the link, while
 * `eventInstanceScrambledId` goes into the check-in code.
 */
export interface EventShareLinkData {
  scrambledScheduleId: string;
  eventName: string;
  eventInstanceScrambledId: string;
  eventDate: string;
  nestedQRTitleKey: string;
  isQRRequiredForSelfCheckIn: boolean;
}

/** Hands out one occurrence: its link, the code that embeds it, and its check-in code. */
@Component({
  selector: 'pn-event-share-link',
  imports: [LinkFieldComponent, ModalTemplateComponent, QRCodeContentComponent, SocialShareComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <span title>{{ 'embed.shareEvent' | translate }}</span>
    <div content class="d-grid gap-3">
      <pn-link-field
        shareable
        fileName="Event Share link"
        [label]="'embed.calendarLink' | translate"
        [text]="eventLink"
        [shareTitle]="data.eventName"
      />
      <pn-social-share [link]="eventLink" />
      @if (!globals.memberAccess) {
        <pn-link-field shareable [label]="'common.embed' | translate" [text]="eventLinkEmbed" [shareTitle]="data.eventName" />
      }
      @if (data.isQRRequiredForSelfCheckIn) {
        <pn-qr-code-content [data]="selfCheckQRCodeObj" />
      }
    </div>
    <div actions>
      <button type="button" class="btn btn-light" (click)="closeDialog()">{{ 'common.close' | translate }}</button>
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventShareLinkComponent extends OperationDialog<EventShareLinkData> {
  protected readonly globals = inject(Globals);
  /**
   * The current user's settings come first, then the application's; with neither, the domain is an
   * empty text. Fields are initialised from top to bottom, so this one has to stay below `globals`
   * and above `eventLinkEmbed`.
   */
  protected readonly eventLink = joinAddress(
    (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)?.FullDomainName ?? '',
    'events',
    this.data.scrambledScheduleId,
  );
  /**
   * `eventFrameCode` appends `?isEmbed=true`, so the link must not carry a query of its own.
   */
  protected readonly eventLinkEmbed = eventFrameCode(this.eventLink);
  /**
   * This is built even when no check-in code is required; only the template's condition keeps it
   * from being shown.
   */
  protected readonly selfCheckQRCodeObj: QrCodeData = {
    value: selfCheckInCode(this.data.eventInstanceScrambledId),
    desc: this.data.eventName,
    date: this.data.eventDate,
    noteKey: 'qrCodeScanDialog.sharing',
    nestedQRTitleKey: this.data.nestedQRTitleKey,
    hasDownloadArrowIcon: true,
    showQRShareIcon: true,
  };
}
