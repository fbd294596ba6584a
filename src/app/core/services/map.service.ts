import { HttpBackend, HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, catchError, map, of, tap } from 'rxjs';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';

export interface FoundPlace {
  formatted_address: string;
  place_id: string;
  geometry: { location: { lat: number; lng: number } };
}

export interface GeocodedAddress {
  address: string;
  geo: FoundPlace | null;
  isFromCache: boolean;
}

/** A place as the geocoder names it. */
interface Place {
  display_name: string;
  place_id: number | string;
  lat: string;
  lon: string;
}

/** Addresses as text, and where they lie. */
@Injectable({ providedIn: 'root' })
export class MapService {
  private readonly window = inject(WINDOW);
  /** A client without the interceptors: nothing of the user's session goes to the geocoder. */
  private readonly http = new HttpClient(inject(HttpBackend));
  private readonly loadedAddresses = new Map<string, FoundPlace>();

  getFormattedAddress(
    addressLine: string | null | undefined,
    directions: string | null | undefined,
    areaName: string | null | undefined,
    cityName: string | null | undefined,
    zipCode: string | null | undefined,
    lastPart: string | null | undefined,
    skipDirections = false,
  ): string {
    const parts = [addressLine, skipDirections ? '' : directions, areaName, cityName, zipCode].filter(Boolean);
    return parts.map((part) => `${part}, `).join('') + (lastPart ?? '');
  }

  /** The map of people asks for the same addresses again and again: each is looked up once a run. */
  getGeocoderAddress(address: string): Observable<GeocodedAddress> {
    const known = this.loadedAddresses.get(address);
    if (known) return of({ address, geo: known, isFromCache: true });
    return this.find(address).pipe(
      tap((geo) => geo && this.loadedAddresses.set(address, geo)),
      map((geo) => ({ address, geo, isFromCache: false })),
    );
  }

  getGoogleMapsLink(lat: number, lng: number): string {
    return `${settings.maps.site}?q=${lat},${lng}`;
  }

  openAddressOnGoogleMapsWindow(lat: number, lng: number): void {
    this.window.open(this.getGoogleMapsLink(lat, lng), '_blank', 'noopener');
  }

  /** Whether a person's address says enough to be shown on a map. */
  canUseAddressMap(
    cityEnabled: boolean,
    areaEnabled: boolean,
    streetAvailable: boolean,
    addressLine: string | null | undefined,
    cityId: number | null | undefined,
    areaIdOrName: number | string | null | undefined,
  ): boolean {
    if (!streetAvailable && !cityEnabled && !areaEnabled) return false;
    if (streetAvailable && !addressLine) return false;
    const hasCity = !cityEnabled || (cityId ?? 0) > 0;
    const hasArea = !areaEnabled || String(areaIdOrName ?? '').trim() !== '';
    return hasCity && hasArea;
  }

  private find(address: string): Observable<FoundPlace | null> {
    if (!settings.maps.geocoder) return of(null);
    return this.http.get<Place[]>(settings.maps.geocoder + encodeURIComponent(address)).pipe(
      map(([place]) => (place ? foundPlace(place) : null)),
      catchError(() => of(null)),
    );
  }
}

function foundPlace({ display_name, place_id, lat, lon }: Place): FoundPlace {
  return { formatted_address: display_name, place_id: String(place_id), geometry: { location: { lat: Number(lat), lng: Number(lon) } } };
}
