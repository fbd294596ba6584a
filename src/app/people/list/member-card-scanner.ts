import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { memberDashboardUrl } from '@app/core/base/base-component';
import { BaseObject } from '@app/core/base/base-object';
import { Regex } from '@app/core/constants/regex';
import { Toast } from '@app/core/native/device-groups';
import { NativeApi } from '@app/core/native/native-api';
import { QrCodeWebService } from '@app/core/native/qr-code-web.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';

/** Finds a person by the QR code of their card. */
@Injectable({ providedIn: 'root' })
export class MemberCardScanner extends BaseObject {
  private readonly web = inject(QrCodeWebService);
  private readonly native = inject(NativeApi, { optional: true });
  private readonly dialogs = inject(DialogUtilityService);
  private readonly modals = inject(PnModalService);
  private readonly translate = inject(TranslateService);

  constructor() {
    super('MemberCardScanner');
  }

  /** With the browser's camera or the phone's own scanner; it goes on until a person is found or the scan is given up. */
  async scan(isWeb: boolean): Promise<void> {
    const text = await (isWeb ? this.scanWithBrowser() : this.scanWithPhone());
    if (!text) return;
    if (Regex.numbersRegex.test(text)) return this.modals.openModal(memberDashboardUrl(text));
    const notFound = this.translate.instant('mobileNumberValidation.notFound');
    if (isWeb) this.notifications.showMessage(notFound, 'attention');
    else await Toast.show({ text: notFound, duration: 'long' });
    return this.scan(isWeb);
  }

  private async scanWithBrowser(): Promise<string | undefined> {
    const scanner = await this.web.loadScannerComponent;
    if (!scanner) return undefined;
    return firstValueFrom(
      this.dialogs.openDialogInsideZone<unknown, string>(scanner.QrCodeScannerDialogComponent, null, 'md').afterClosed(),
    );
  }

  private async scanWithPhone(): Promise<string | undefined> {
    const result = await this.native?.barcodeScanner.qrCodeScan();
    return result?.cancelled ? undefined : result?.text;
  }
}
