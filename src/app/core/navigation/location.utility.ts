export class LocationUtility {
  get currentUrl(): string {
    return location.pathname + location.search + location.hash;
  }

  getUrlWithoutServiceId(url: string, _serviceId?: string): string {
    return url;
  }
}
