import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GeoLocation } from '@app/shared/map/map-records';
import type { Places } from './address-value';

/** Countries, their states or provinces, and the cities there. */
@Injectable({ providedIn: 'root' })
export class AddressService extends BaseApiService {
  constructor() {
    super('AddressService', 'Core/Address');
  }

  ListCountries(): Observable<Places> {
    return this.list('ListCountries');
  }

  /** The states or provinces of a country. */
  listCities(countryId: number): Observable<Places> {
    return this.list('ListCities', { countryId });
  }

  /** The cities of a state or province. */
  listAreas(cityId: number): Observable<Places> {
    return this.list('ListAreas', { cityId });
  }

  /** The cities around the current church service, by default after an entry for all of them. */
  listAreasByCity(containDefault = true): Observable<Places> {
    return this.list('ListAreasForCurrentChurchService', { containDefault });
  }

  /** Keeps where addresses were found on the map, for the people who live there. */
  addGeoLocations(list: GeoLocation[]): Observable<JsonActionResult> {
    return this.postResult('AddGeoLocations', list, WITHOUT_OVERLAY);
  }

  /** These methods answer the plain list. */
  private list(methodName: string, params?: Record<string, unknown>): Observable<Places> {
    return this.getResult(methodName, params, WITHOUT_OVERLAY).pipe(asList());
  }
}
