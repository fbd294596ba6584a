import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { IntegrationsVm, MailChimpIntegrationDto, MailChimpListsVm, SmsIntegrationDto } from './integration-records';

/** The account's connections to outside services. The answers may hold secrets, so none is cached. */
@Injectable({ providedIn: 'root' })
export class IntegrationService extends BaseApiService {
  constructor() {
    super('IntegrationService', 'Core/Integration');
  }

  getIntegration() {
    return this.getResultData<IntegrationsVm | null>('GetIntegrations');
  }

  connectMailChimp(apiKey: string) {
    return this.postResultData<MailChimpListsVm | null>('GetMailChimpLists', apiKey);
  }

  saveSmsIntegration(dto: Partial<SmsIntegrationDto>) {
    return this.postResult('SaveSmsIntegration', dto);
  }

  SyncMembersToMailChimp(dto: MailChimpIntegrationDto & { ApiKey: string }) {
    return this.postResult('SyncMembersToMailChimp', dto);
  }

  reSyncMembersToMailChimp() {
    return this.postResult('ReSyncMembers', {});
  }

  disconnectFromMailChimp() {
    return this.postResult('DisconnectFromMailChimp', {});
  }

  getAccountPublicApiKey() {
    return this.getResultData<string | null>('GetAccountPublicApiKey');
  }

  createAccountPublicApiKey() {
    return this.postResult<string>('CreateAccountPublicApiKey', {});
  }
}
