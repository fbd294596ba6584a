import { HttpBackend, HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, defer, map, Observable, of, tap } from 'rxjs';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { GoogleMaps } from './google-maps';

export interface FoundPlace {
  formatted_address: string;
  place_id: string;
  geometry: { location: { lat: number; lng: number } };
}

/** A place before it is known where it lies. */
export interface SuggestedPlace extends Pick<FoundPlace, 'formatted_address' | 'place_id'> {
  /** Null for a place without a position. */
  locate(): Promise<FoundPlace | null>;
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
  private readonly provider = inject(GoogleMaps);
  /** A client without the interceptors: nothing of the user's session goes to the geocoder. */
  private readonly http = new HttpClient(inject(HttpBackend));
  private readonly loadedAddresses = new Map<string, FoundPlace>();

  /** The deployment's own pictures go before the church's key. */
  get hasOwnTiles(): boolean {
    return !!settings.maps.tiles;
  }

  /** Without either there is no map. */
  get isAvailable(): boolean {
    return this.hasOwnTiles || !!this.provider.key;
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
      catchError(() => of([])),
      map(([place]) => place ?? null),
      tap((geo) => geo && this.loadedAddresses.set(address, geo)),
      map((geo) => ({ address, geo, isFromCache: false })),
    );
  }

  /** What a person may mean who is still typing. */
  suggestPlaces(text: string): Observable<SuggestedPlace[]> {
    const addresses = this.findPlaces(text).pipe(map((places) => places.map(alreadyLocated)));
    // A key may be good for addresses only.
    return this.asksProvider ? defer(() => this.provider.suggest(text)).pipe(catchError(() => addresses)) : addresses;
  }

  /** The places that fit the address, the likeliest first. */
  private findPlaces(text: string): Observable<FoundPlace[]> {
    const { geocoder } = settings.maps;
    if (!geocoder && !this.asksProvider) return of([]);
    return this.asksProvider
      ? defer(() => this.provider.find(text))
      : this.http.get<Place[]>(geocoder + encodeURIComponent(text)).pipe(map((places) => places.map(foundPlace)));
  }

  private get asksProvider(): boolean {
    return !settings.maps.geocoder && !this.hasOwnTiles && !!this.provider.key;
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

const alreadyLocated = (place: FoundPlace): SuggestedPlace => ({ ...place, locate: async () => place });

function foundPlace({ display_name, place_id, lat, lon }: Place): FoundPlace {
  return {
    formatted_address: display_name,
    place_id: String(place_id),
    geometry: { location: { lat: Number(lat), lng: Number(lon) } },
  };
}
