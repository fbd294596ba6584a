import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';

/** An address that names a text, as a notification about a reply does, shows its replies over the report. */
@Component({ selector: 'app-sms-replies', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class SmsRepliesComponent {
  private readonly router = inject(Router);
  private readonly navigation = inject(PnNavigation);
  private readonly modals = inject(PnModalService);

  constructor() {
    inject(ActivatedRoute)
      .paramMap.pipe(takeUntilDestroyed())
      .subscribe((params) => void this.openReplies(Number(params.get('smsId'))));
  }

  private async openReplies(smsId: number): Promise<void> {
    if (!(smsId > 0)) return;
    // The navigation that brought this page ends first.
    await Promise.resolve();
    const report = this.router.url.replace(/\/[^/?#(]+(?=$|[?#(])/, '');
    // The address is replaced: Back would otherwise come here and open the replies again.
    if (await this.navigation.navigateByUrl(report, null, true, true, true)) this.modals.openModal(`ReplyDetails/${smsId}`);
  }
}
