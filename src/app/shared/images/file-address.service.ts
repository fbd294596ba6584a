import { inject, Injectable } from '@angular/core';
import { settings } from '@app/core/settings/settings';
import { Globals } from '@app/core/state/globals';

const ABSOLUTE = /^(https?:|data:|blob:|\/?assets\/)/i;

/** Where a stored file can be fetched. */
@Injectable({ providedIn: 'root' })
export class FileAddressService {
  private readonly globals = inject(Globals);

  /** The server gives paths inside its file store; a complete address and the program's own pictures stay as they are. */
  of(path: string): string {
    return ABSOLUTE.test(path) ? path : (this.globals.currentUserSettingsVm?.AzureUrl || settings.hosts.files) + path;
  }
}
