import { inject, Injectable } from '@angular/core';
import { Storages } from '../constants/storage-keys';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { LocalStoreManager } from '../storage/local-store-manager';

const LOCAL_HOSTS = ['localhost', '127.0.0.1'];

/** Which church the program runs for, and what only some churches have: each flag has its list of tenants in the settings. */
@Injectable({ providedIn: 'root' })
export class TenantService {
  private readonly store = inject(LocalStoreManager);
  private readonly window = inject(WINDOW);

  /** Read anew each time: the phone's client id changes with the chosen church. */
  isInTenant(tenantName: string): boolean {
    if (environment.isNative) return this.store.getData(Storages.PnClientIdKey) === tenantName;
    return addressesOf(tenantName).some((address) => `.${this.host}.`.includes(`.${address}.`));
  }

  /** The page is the service's own web app rather than a church's. */
  get isVerezezoWeb(): boolean {
    const own = ['app', 'stage'].flatMap(addressesOf);
    return LOCAL_HOSTS.includes(this.host) || own.some((address) => `${this.host}.`.startsWith(`${address}.`));
  }

  get showsChurchNameOnProfile(): boolean {
    return this.hasFeature('showsChurchNameOnProfile');
  }

  get acceptsBareBookingIdInQr(): boolean {
    return this.hasFeature('acceptsBareBookingIdInQr');
  }

  get allowsZeroMaxSeats(): boolean {
    return this.hasFeature('allowsZeroMaxSeats');
  }

  get showsFullyBookedForDisabledBooking(): boolean {
    return this.hasFeature('showsFullyBookedForDisabledBooking');
  }

  get forbidsNewAreaNames(): boolean {
    return this.hasFeature('forbidsNewAreaNames');
  }

  get relaxesAddressLine(): boolean {
    return this.hasFeature('relaxesAddressLine');
  }

  get labelsChurchAsBranch(): boolean {
    return this.hasFeature('labelsChurchAsBranch');
  }

  get showsPublicDonateButton(): boolean {
    return this.hasFeature('showsPublicDonateButton');
  }

  hasFeature(name: string): boolean {
    return (settings.tenants[name] ?? []).some((tenant) => this.isInTenant(tenant));
  }

  private get host(): string {
    return this.window.location.hostname;
  }
}

/** A church's host stands under the service's domain or is a domain of its own. */
function addressesOf(tenantName: string): string[] {
  const { productionDomain, developmentDomain } = settings.hosts;
  return [productionDomain, developmentDomain, 'com', 'net.au', 'app'].map((end) => `${tenantName}.${end}`);
}
