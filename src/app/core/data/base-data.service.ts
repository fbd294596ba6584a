import { inject } from '@angular/core';
import { BaseObject } from '../base/base-object';
import { ConnectionMode } from '../enums/enums';
import { SessionStorageWrapper } from '../storage/storage-wrapper';
import { UrlUtility } from '../utilities/url.utility';
import { ConnectionSettings } from './connection-settings';
import { GetRequest } from './get-request';
import { RequestBase } from './request-base';

const USUAL_MINUTES = 5;

interface KeptAnswer {
  data: unknown;
  /** A time value in milliseconds. */
  expiresAt: number;
}

/** Addresses, the session's cache of answers and the log of calls: the frame under the data service. */
export class BaseDataService extends BaseObject {
  private ownSession?: SessionStorageWrapper;
  private readonly url = inject(UrlUtility);

  private get session(): SessionStorageWrapper {
    return (this.ownSession ??= new SessionStorageWrapper());
  }

  get isMockMode(): boolean {
    return ConnectionSettings.Instance.ConnectionMode === ConnectionMode.MockMode;
  }

  /** A doubled slash may arise here; it is gone when the request leaves. */
  getBaseServiceUrl(request: RequestBase): string {
    const { ServerUrl, JsonFileUrl } = ConnectionSettings.Instance;
    return (ServerUrl && `${ServerUrl}/`) + (this.isMockMode ? JsonFileUrl : request.serviceBaseUrl);
  }

  getServiceUrl(request: RequestBase): string {
    const base = this.getBaseServiceUrl(request);
    const path = [request.serviceName, request.methodName].filter(Boolean).join('/');
    return base && !base.endsWith('/') ? `${base}/${path}` : base + path;
  }

  getServiceUrlWithParams(request: GetRequest): string {
    const url = this.getServiceUrl(request);
    const query = this.url.concatenateParamsForUrl(request.paramsList.getItems(), request.encodeParams);
    return query ? url + (url.includes('?') ? '&' : '?') + query : url;
  }

  getUniqueKeyForForGetRequest(request: GetRequest): string {
    return this.getServiceUrlWithParams(request)
      .slice(this.getBaseServiceUrl(request).length)
      .replace(/[/=&]/g, '')
      .replace('?', '');
  }

  saveDataToSessionWithExpiryDate(key: string, data: unknown, minutes?: number): void {
    const answer: KeptAnswer = { data, expiresAt: Date.now() + (minutes || USUAL_MINUTES) * 60_000 };
    try {
      this.session.set(key, answer);
    } catch (error) {
      console.warn('An answer was too large to be kept.', (error as Error).name);
    }
  }

  getDataFromSessionWithExpiryDate<Data = unknown>(key: string): Data | null {
    const answer = this.session.get<KeptAnswer>(key);
    return answer && Date.now() < answer.expiresAt ? (answer.data as Data) : null;
  }

  override logSuccess(methodName: string, detail?: unknown): void {
    this.countCall(methodName);
    super.logSuccess(methodName, detail);
  }

  override logError(methodName: string, error?: unknown): void {
    this.countCall(methodName);
    super.logError(methodName, error);
  }

  private countCall(methodName: string): void {
    this.setTimeEnd(methodName);
    this.setCount(methodName);
  }
}
