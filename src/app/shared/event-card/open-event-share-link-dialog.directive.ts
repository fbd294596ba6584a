import { Directive, inject, Input } from '@angular/core';
import { DialogService } from '../dialogs/dialog.service';
import { Occurrence } from './occurrence';
import { OccurrenceService } from './occurrence.service';

/** A click shares the occurrence: its link, the code to embed it and its QR code. */
@Directive({ selector: '[PnOpenEventShareLinkDialog]', host: { '(click)': 'open()' } })
export class OpenEventShareLinkDialogDirective {
  @Input({ required: true }) PnOpenEventShareLinkDialog!: Occurrence;
  private readonly dialogs = inject(DialogService);
  private readonly service = inject(OccurrenceService);

  protected open(): void {
    this.service.ensureStored(this.PnOpenEventShareLinkDialog).subscribe((occurrence) => this.share(occurrence));
  }

  private share(occurrence: Occurrence): void {
    void this.dialogs.openEventLinkDialog({
      scrambledScheduleId: occurrence.ScrambledScheduleId,
      eventName: occurrence.EventName || occurrence.Name,
      eventInstanceScrambledId: occurrence.EventInstanceScrambledId,
      eventDate: occurrence.DateString,
      nestedQRTitleKey: 'qrCodeScanDialog.eventQRCode',
      isQRRequiredForSelfCheckIn: occurrence.IsQRRequiredForSelfCheckIn,
    });
  }
}
