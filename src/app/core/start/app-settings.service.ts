import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';

/** What the server knows about the phone app that asks. */
export interface AppConfiguration {
  PackageName?: string;
  TenantName?: string;
  CanEnforceAndroidUser?: boolean;
  CanEnforceIOSUser?: boolean;
}

@Injectable({ providedIn: 'root' })
export class AppSettingsService extends BaseApiService {
  constructor() {
    super('AppSettingsService', 'AppSettings');
  }

  getConfiguration(pkgName: string): Observable<AppConfiguration | null> {
    return this.getResultData('Configuration', { pkgName });
  }
}
