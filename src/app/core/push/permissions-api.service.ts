import { inject, Injectable } from '@angular/core';
import { PushNotifications } from '../native/device-groups';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';

@Injectable({ providedIn: 'root' })
export class PermissionsAPIService {
  private readonly window = inject(WINDOW);

  /** "prompt" means that the person hasn't decided yet. The phone app answers for notifications, whatever is asked. */
  async query(name: PermissionName): Promise<{ state: string }> {
    if (environment.isNative) return { state: (await PushNotifications.checkPermissions()).receive };
    const { permissions } = this.window.navigator;
    if (!permissions) return Promise.reject('This browser does not support the Permissions API');
    return { state: (await permissions.query({ name })).state };
  }
}
