import { inject, Injectable, Injector } from '@angular/core';
import { LocationUtility } from '../../navigation/location.utility';
import { environment } from '../../settings/environment';
import { Globals } from '../../state/globals';

const PAGE_FILE = /\.(js|css)$/;

/** Puts the church service into the paths of the API that belong to one. */
@Injectable({ providedIn: 'root' })
export class ChurchServicePath {
  private readonly location = inject(LocationUtility);
  private readonly injector = inject(Injector);

  get currentId(): string {
    const ofUser = () => this.injector.get(Globals).currentUserSettingsVm?.CurrentChurchServiceId;
    return String(this.location.churchOfPage || (ofUser() ?? ''));
  }

  /** `givenId` goes before the current church service; doubled slashes in the path become one. */
  addServiceIdToUrl(address: string, givenId?: string | null): string {
    const [path, ...query] = address.split('?');
    const url = [path.replace(/([^:])\/{2,}/g, '$1/'), ...query].join('?');
    if (!url.startsWith(environment.serverUrl) || PAGE_FILE.test(path)) return url;
    const method = url.slice(environment.serverUrl.length);
    const id = givenId || this.currentId;
    const isOwned = this.location.isNeedServiceIdInUrl(`/${method}`) || /^[^?]*Account\//.test(method);
    return id && isOwned && !this.location.isServiceIdInUrl(method, id) ? `${environment.serverUrl}${id}/${method}` : url;
  }
}
