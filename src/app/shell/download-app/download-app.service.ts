import { inject, Injectable } from '@angular/core';
import { deviceForm } from '@app/core/base/device-form';
import { Storages } from '@app/core/constants/storage-keys';
import { AlertControllerService } from '@app/core/native/alert-controller.service';
import { appStoreLink } from '@app/core/native/app-store-link';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { FreeMoment } from '@app/core/prompts/free-moment';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TenantService } from '@app/core/tenant/tenant.service';
import { TranslateService } from '@app/core/translate/translate.service';

const DELAY = 20_000;
const DAYS_OF_SILENCE = 15;

/** Invites people who open the web app in a phone's browser to install the phone app. A narrow window is no phone. */
@Injectable({ providedIn: 'root' })
export class DownloadAppService {
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly location = inject(LocationUtility);
  private readonly globals = inject(Globals);
  private readonly tenant = inject(TenantService);
  private readonly translate = inject(TranslateService);
  private readonly alerts = inject(AlertControllerService);
  private readonly freeMoment = inject(FreeMoment);

  open(): void {
    const isPhone = deviceForm.isAndroidBrowser() || deviceForm.isIosBrowser();
    if (!isPhone || !deviceForm.isMobileOriPadPortraitBrowser() || !this.checkReminderDate() || !this.tenant.isVerezezoWeb)
      return;
    this.freeMoment.for(Storages.downloadAppReminder, DELAY).subscribe(() => this.ask());
  }

  getAppLinks(): string | undefined {
    return appStoreLink(this.globals.appStoreLinks);
  }

  /** Whether the question may be asked again. */
  checkReminderDate(): boolean {
    const silentUntil = this.localStorage.get<string>(Storages.downloadAppReminder);
    return !silentUntil || new Date() > new Date(silentUntil);
  }

  setAppReminder(): void {
    const date = new Date();
    date.setDate(date.getDate() + DAYS_OF_SILENCE);
    this.localStorage.set(Storages.downloadAppReminder, date);
  }

  getTranslateValue(key: string): string {
    return this.translate.instant(key);
  }

  private ask(): void {
    void this.alerts.create({
      header: this.getTranslateValue('common.downloadMobileApp'),
      confirmBtnText: this.getTranslateValue('quickAttendancePage.modalExportDownloadBtn'),
      cancelHandler: () => this.setAppReminder(),
      confirmHandler: () => this.download(),
    });
  }

  private download(): void {
    const link = this.getAppLinks();
    this.setAppReminder();
    if (link) this.location.href = link;
  }
}
