import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { playServer } from '@app/core/testing/data-layer';
import { GoogleMapModalComponent } from './google-map-modal.component';

const found = { Latitude: 30, Longitude: 31, GeoFormattedAddress: 'Nile Street', LoweredAddress: 'nile street 5' };
const moved = { Latitude: 1, Longitude: 2, GeoFormattedAddress: '', LoweredAddress: '' };
const marker = (lat: number, lng: number, formattedAddress: string) => ({ lat, lng, label: '', formattedAddress });

it.each([
  ['update', 'a moved pin', {}, [found, moved], marker(1, 2, '')],
  ['update', 'nothing found', {}, [], undefined],
  ['update', 'the stored place', { lat: 5, lng: 6, geoFormattedAddress: 'Here' }, [], marker(5, 6, 'Here')],
  ['cancel', 'a moved pin after the address was found', {}, [found, moved], marker(30, 31, 'Nile Street')],
  ['cancel', 'a pin that was only put there by hand', {}, [moved], undefined],
  ['cancel', 'the stored place', { lat: 5, lng: 6 }, [moved], undefined],
])('%s with %s', (button, _, address, reports, result) => {
  const close = vi.fn();
  playServer(
    provideTranslateService(),
    { provide: MatDialogRef, useValue: { close } },
    { provide: MAT_DIALOG_DATA, useValue: address },
  );
  const dialog = TestBed.createComponent(GoogleMapModalComponent).componentInstance as unknown as Record<
    string,
    (reports?: unknown[]) => void
  >;
  for (const report of reports) dialog['located']([report]);
  dialog[button]();
  expect(close).toHaveBeenCalledWith(result);
});
