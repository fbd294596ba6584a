import { inject, Injectable } from '@angular/core';
import { memberDashboardUrl } from '@app/core/base/base-component';
import { Regex } from '@app/core/constants/regex';
import { Toast } from '@app/core/native/device-groups';
import { environment } from '@app/core/settings/environment';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { CodeScanner } from '@app/shared/qr-scanner/code-scanner';

/** Finds a person by the QR code of their card. */
@Injectable({ providedIn: 'root' })
export class MemberCardScanner {
  private readonly notifications = inject(NotificationsUtility);
  private readonly scanner = inject(CodeScanner);
  private readonly modals = inject(PnModalService);
  private readonly translate = inject(TranslateService);

  /** Goes on until a person is found or the scan is given up. */
  async scan(justRead?: string): Promise<void> {
    const text = await this.scanner.scan({ justRead });
    if (!text) return;
    if (Regex.numbersRegex.test(text)) return this.modals.openModal(memberDashboardUrl(text));
    const notFound = this.translate.instant('member.cardNotFound');
    if (environment.isNative) await Toast.show({ text: notFound, duration: 'long' });
    else this.notifications.showMessage(notFound, 'attention');
    return this.scan(text);
  }
}
