import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { playServer } from '@app/core/testing/data-layer';
import { AddressService, type Places } from '@app/people';
import { ChurchAddressComponent } from './church-address.component';
import { recordForm } from './record-form';

it("nothing of the old country is left while another's states are on their way, and the first of them brings its cities", () => {
  const [states, cities] = [new Subject<Places>(), new Subject<Places>()];
  const addresses = { listCities: () => states, listAreas: () => cities };
  playServer(provideTranslateService(), { provide: AddressService, useValue: addresses });
  const { componentInstance: address, componentRef } = TestBed.createComponent(ChurchAddressComponent);
  const form = recordForm({ AddressLine: '', CountryId: 1, CityId: 11, AreaId: 111, AreaName: 'Albany', ZipCode: '' });
  const places = { Countries: [], Cities: [{ Key: 11, Value: 'New York' }], Areas: [{ Key: 111, Value: 'Albany' }] };
  componentRef.setInput('form', form);
  componentRef.setInput('places', places);
  address['picker'].countryChosen(2);
  expect(places).toMatchObject({ Cities: [], Areas: [] });
  expect(form.value).toMatchObject({ CityId: 0, AreaId: 0, AreaName: '' });
  form.patchValue({ AreaName: 'Nairobi' });
  states.next([{ Key: 31, Value: 'Nairobi County' }]);
  cities.next([{ Key: 311, Value: 'Nairobi' }]);
  expect(places.Areas).toHaveLength(1);
  expect(form.value).toMatchObject({ CityId: 31, AreaName: 'Nairobi' });
});
