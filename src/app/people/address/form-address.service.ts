import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { AddressConfiguration } from './address-value';

/** What a form asks for in its address fields. */
@Injectable({ providedIn: 'root' })
export class FormAddressService extends BaseApiService {
  constructor() {
    super('FormAddressService', 'Core/Form');
  }

  /** Without a country the states are those of the church's own. */
  getFormAddressConfigurations(
    scrambledFormId?: string,
    countryId?: number | null,
    cityId?: number | null,
  ): Observable<AddressConfiguration> {
    const asked = { scrambledFormId, countryId, cityId };
    return this.getResultData(
      'GetFormAddressConfigurations',
      Object.fromEntries(Object.entries(asked).filter(([, value]) => value)),
    );
  }
}
