import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ConnectionSettings } from '@app/core/data/connection-settings';
import { settings } from '@app/core/settings/settings';
import { joinAddress } from '@app/core/utilities/join-address';
import { PaymentIntegrationComponent } from '@app/giving/screens';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { HelpModalService } from '@app/shell';
import { IntegrationService } from './integration.service';
import {
  accountLabelKey,
  type IntegrationsVm,
  MailChimpSyncStatus,
  masked,
  type SmsIntegrationDto,
  SmsProviderType,
} from './integration-records';
import { MailIntegrationComponent } from './mail-integration.component';
import { TextIntegrationComponent } from './text-integration.component';

const STATUS_CLASSES: Record<number, string> = {
  [MailChimpSyncStatus.InProgress]: 'badge-primary',
  [MailChimpSyncStatus.Success]: 'badge-success',
  [MailChimpSyncStatus.Failed]: 'badge-danger',
};

/** The account's connections to outside services. A card changes only when the service has accepted the change. */
@Component({
  imports: [IconComponent, LinkFieldComponent, MatMenuModule, PaymentIntegrationComponent, TranslatePipe],
  templateUrl: './integration.component.html',
  styleUrl: './integration.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class IntegrationComponent extends BaseComponent {
  protected vm: Partial<IntegrationsVm> = { IsSmsIntegrationVisible: true, IsMailChimpIntegrationVisible: true };
  protected readonly providers = SmsProviderType;
  protected readonly masked = masked;
  protected readonly apiUrl = joinAddress(ConnectionSettings.Instance.ServerUrl, 'swagger');
  protected readonly accountLabelKey = accountLabelKey;
  protected readonly supportUrl = settings.links.supportRequest;
  protected readonly help = inject(HelpModalService);
  private isLoaded = false;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(IntegrationService);
  private readonly dialogs = inject(DialogUtilityService);

  constructor() {
    super();
    this.clearBodyContentWithoutSkeleton();
    // With a code, the payment card reports when it is time to load.
    if (!inject(ActivatedRoute).snapshot.queryParams['code']) this.getIntegrations();
  }

  protected getIntegrations(): void {
    this.requests.load(this.service.getIntegration(), (vm) => {
      this.vm = vm ?? this.vm;
      this.isLoaded ||= !!vm;
    });
  }

  protected paymentConnectionRemoved(): void {
    Object.assign(this.vm, { GivingAccountName: null, GivingAccountType: null });
  }

  protected getStatusClass(status?: MailChimpSyncStatus | null): string {
    return STATUS_CLASSES[status ?? 0] ?? '';
  }

  protected editTxtIntegration(): void {
    const dialog = this.dialogs.openDialog<unknown, SmsIntegrationDto>(
      TextIntegrationComponent,
      { ...this.vm.SmsIntegrationDto },
      'md',
      '',
      true,
    );
    this.requests.listen(dialog.afterClosed(), (saved) => saved && (this.vm.SmsIntegrationDto = saved));
  }

  protected removeTextIntegration(): void {
    this.requests.save(
      this.service.saveSmsIntegration({ IntegrationType: SmsProviderType.Default }),
      () => (this.vm.SmsIntegrationDto = null),
    );
  }

  protected editMailIntegration(): void {
    const dialog = this.dialogs.openDialog<unknown, { apiKey: string }>(
      MailIntegrationComponent,
      { apiKey: this.vm.MailChimpApiKey },
      'md',
      '',
      true,
    );
    this.requests.listen(
      dialog.afterClosed(),
      (saved) =>
        saved && Object.assign(this.vm, { MailChimpApiKey: saved.apiKey, LastSyncStatus: MailChimpSyncStatus.InProgress }),
    );
  }

  protected removeMailIntegration(): void {
    this.requests.save(this.service.disconnectFromMailChimp(), () => (this.vm.MailChimpApiKey = null));
  }

  protected syncMailIntegration(): void {
    this.requests.save(this.service.reSyncMembersToMailChimp(), () => (this.vm.LastSyncStatus = MailChimpSyncStatus.InProgress));
  }

  protected changeApiKey(): void {
    const create = () => this.service.createAccountPublicApiKey();
    const show = ({ ResultData }: { ResultData: string }) => (this.vm.PublicApiKey = ResultData);
    // A page that could not load doesn't know whether a key is in use.
    if (this.isLoaded && !this.vm.PublicApiKey) return this.requests.save(create(), show);
    this.requests.confirmAndSave(
      { msgKey: 'integration.api.changeConfirmMsg', actionKey: 'integration.api.changeKey' },
      create,
      show,
    );
  }
}
