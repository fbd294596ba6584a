import { HttpBackend, HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, map, Observable, of, tap } from 'rxjs';
import { configApp } from '../settings/config-app';
import { environment } from '../settings/environment';
import { Settings, settings } from '../settings/settings';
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

/** On a developer's machine the local service knows the demo church's addresses. */
const local: Partial<Settings['maps']> = {
  tiles: 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
  attribution: '&copy; <a href="https://www.openstreetmap.org/copyright" target="_blank">OpenStreetMap</a>',
  geocoder: '/api/places?q=',
};

/** Addresses as text, and where they lie. */
@Injectable({ providedIn: 'root' })
export class MapService {
  private readonly window = inject(WINDOW);
  /** A client without the interceptors: nothing of the user's session goes to the geocoder. */
  private readonly http = new HttpClient(inject(HttpBackend));
  private readonly loadedAddresses = new Map<string, FoundPlace>();

  /** Where the map's pictures and the places come from. */
  get sources(): Settings['maps'] {
    const { tiles, geocoder } = settings.maps;
    const isLocal = !tiles && !geocoder && configApp().isLocal && !environment.isNative;
    return isLocal ? { ...settings.maps, ...local } : settings.maps;
  }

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
    return this.findPlaces(address).pipe(
      map(([place]) => place ?? null),
      tap((geo) => geo && this.loadedAddresses.set(address, geo)),
      map((geo) => ({ address, geo, isFromCache: false })),
    );
  }

  /** The places that fit the text, the likeliest first. */
  findPlaces(text: string): Observable<FoundPlace[]> {
    const { geocoder } = this.sources;
    if (!geocoder) return of([]);
    return this.http.get<Place[]>(geocoder + encodeURIComponent(text)).pipe(
      map((places) => places.map(foundPlace)),
      catchError(() => of([])),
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
}

function foundPlace({ display_name, place_id, lat, lon }: Place): FoundPlace {
  return {
    formatted_address: display_name,
    place_id: String(place_id),
    geometry: { location: { lat: Number(lat), lng: Number(lon) } },
  };
}
