import { createEnvironmentInjector, EnvironmentInjector, inject, Injectable } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { firstValueFrom } from 'rxjs';
import { environment } from '@app/core/settings/environment';
import type { OccurrenceCardVm } from '@app/events';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { selfCheckInCode } from '@app/shared/qr-code/qr-code-data';
import { CodeScanner } from '@app/shared/qr-scanner/code-scanner';
import { CheckInTrackingEffects } from '../live/check-in-tracking.effects';
import { CheckInStatusDialogComponent, SelfCheckInStatus } from './check-in-status-dialog.component';
import { SelfCheckComponent, type SelfCheckResult } from './self-check.component';

/** The steps of a self check-in: the time, the code where one is asked for, then the family. */
@Injectable({ providedIn: 'root' })
export class SelfCheckInFlow {
  private readonly dialogs = inject(DialogUtilityService);
  private readonly scanner = inject(CodeScanner);

  constructor() {
    // They tell the door; members never load its page, which brings them for staff.
    createEnvironmentInjector([provideEffects(CheckInTrackingEffects)], inject(EnvironmentInjector));
  }

  /** Ends when its last dialog closes; gives the address of the event's form where that is to follow. */
  async run(occurrence: OccurrenceCardVm): Promise<string | undefined> {
    if (!occurrence.IsHappeningNow) return this.tell(SelfCheckInStatus.NotStart);
    if (occurrence.IsQRRequiredForSelfCheckIn) {
      const code = (await this.scanner.canScan()) ? await this.scanner.scan() : undefined;
      if (!code && !environment.isNative) return undefined;
      if (code !== selfCheckInCode(occurrence.EventInstanceScrambledId ?? '')) return this.tell(SelfCheckInStatus.Invalid);
    }
    const dialog = this.dialogs.openDialogInsideZone<unknown, SelfCheckResult>(SelfCheckComponent, occurrence, 'lg', '', true);
    const result = await firstValueFrom(dialog.afterClosed());
    return result?.status ? this.tell(result.status) : result?.formUrl;
  }

  private async tell(status: SelfCheckInStatus): Promise<undefined> {
    const dialog = this.dialogs.openDialogInsideZone(CheckInStatusDialogComponent, status, 'sm', 'self-checkin-modal-container');
    await firstValueFrom(dialog.afterClosed());
  }
}
