import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MatInputModule } from '@angular/material/input';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ConnectionSettings } from '@app/core/data/connection-settings';
import { joinAddress } from '@app/core/utilities/join-address';
import { PaymentIntegrationComponent } from '@app/giving/screens';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { CopyQrComponent } from '@app/shared/qr-code/copy-qr.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { HelpModalService } from '@app/shell';
import { IntegrationService } from './integration.service';
import { type IntegrationsVm, MailChimpSyncStatus, masked, type SmsIntegrationDto, SmsProviderType } from './integration-records';
import { MailIntegrationComponent } from './mail-integration.component';
import { TextIntegrationComponent } from './text-integration.component';

/** The account's connections to outside services. A card changes only when the service has accepted the change. */
@Component({
  imports: [CopyQrComponent, IconComponent, LabelValuePairComponent, MatInputModule, PaymentIntegrationComponent, TranslatePipe],
  templateUrl: './integration.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(28rem, 100%), 1fr));
      gap: var(--space-3);
    }
    h2 {
      margin-block: 0 var(--space-3);
      font-size: var(--text-l);
    }
    p ::ng-deep a {
      text-decoration: underline;
    }
    small {
      color: var(--text-soft);
      font-size: var(--text-s);
    }
    .buttons {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin-top: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class IntegrationComponent extends BaseComponent {
  protected vm: Partial<IntegrationsVm> = { IsSmsIntegrationVisible: true, IsMailChimpIntegrationVisible: true };
  protected readonly providers = SmsProviderType;
  protected readonly masked = masked;
  protected readonly apiUrl = joinAddress(ConnectionSettings.Instance.ServerUrl, 'swagger');
  protected readonly help = inject(HelpModalService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(IntegrationService);
  private readonly dialogs = inject(DialogUtilityService);

  constructor() {
    super('IntegrationComponent');
    this.clearBodyContentWithoutSkeleton();
    // With a code, the payment card reports when it is time to load.
    if (!inject(ActivatedRoute).snapshot.queryParams['code']) this.getIntegrations();
  }

  protected getIntegrations(): void {
    this.requests.load(this.service.getIntegration(), (vm) => (this.vm = vm ?? this.vm));
  }

  protected editText(): void {
    const dialog = this.dialogs.openDialog<unknown, SmsIntegrationDto>(
      TextIntegrationComponent,
      { ...this.vm.SmsIntegrationDto },
      'md',
      '',
      true,
    );
    this.requests.listen(dialog.afterClosed(), (saved) => saved && (this.vm.SmsIntegrationDto = saved));
  }

  protected removeText(): void {
    this.requests.save(
      this.service.saveSmsIntegration({ IntegrationType: SmsProviderType.Default }),
      () => (this.vm.SmsIntegrationDto = null),
    );
  }

  protected editMail(): void {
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

  protected removeMail(): void {
    this.requests.save(this.service.disconnectFromMailChimp(), () => (this.vm.MailChimpApiKey = null));
  }

  protected syncMail(): void {
    this.requests.save(this.service.reSyncMembersToMailChimp(), () => (this.vm.LastSyncStatus = MailChimpSyncStatus.InProgress));
  }

  protected changeApiKey(): void {
    const create = () => this.service.createAccountPublicApiKey();
    const show = ({ ResultData }: { ResultData: string }) => (this.vm.PublicApiKey = ResultData);
    if (!this.vm.PublicApiKey) return this.requests.save(create(), show);
    this.requests.confirmAndSave(
      { msgKey: 'integration.api.changeConfirmMsg', actionKey: 'integration.api.changeKey' },
      create,
      show,
    );
  }
}
