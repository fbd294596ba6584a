import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { playServer } from '@app/core/testing/data-layer';
import { AddressService } from '@app/people';
import { ChurchAddressComponent } from './church-address.component';
import { recordForm } from './record-form';

it("another country's first state brings its own cities", () => {
  const cities = { 31: [{ Key: 311, Value: 'Nairobi' }] } as Record<number, object[]>;
  const addresses = {
    listCities: () => of([{ Key: 31, Value: 'Nairobi County' }]),
    listAreas: (state: number) => of(cities[state] ?? []),
  };
  playServer(provideTranslateService(), { provide: AddressService, useValue: addresses });
  const { componentInstance: address, componentRef } = TestBed.createComponent(ChurchAddressComponent);
  const form = recordForm({ AddressLine: '', CountryId: 1, CityId: 11, AreaId: 111, AreaName: 'Albany', ZipCode: '' });
  const places = { Countries: [], Cities: [], Areas: [{ Key: 111, Value: 'Albany' }] };
  componentRef.setInput('form', form);
  componentRef.setInput('places', places);
  address['countryChosen'](2);
  expect(places.Areas).toEqual(cities[31]);
  expect(form.value).toMatchObject({ CityId: 31, AreaId: 0, AreaName: '' });
});
