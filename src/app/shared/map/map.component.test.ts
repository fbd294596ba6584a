import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of } from 'rxjs';
import { ScriptService } from '@app/core/scripts/script.service';
import { GeocodedAddress, MapService } from '@app/core/services/map.service';
import { settings } from '@app/core/settings/settings';
import { playServer } from '@app/core/testing/data-layer';
import { NumberUtility } from '@app/core/utilities/number.utility';
import { MapComponent } from './map.component';
import type { GeoLocation, MapMarker } from './map-records';

const addressesUpTo = (count: number): MapMarker[] =>
  Array.from({ length: count }, (_, at) => ({ formattedAddress: `${at + 1} King Street` }));

@Component({
  imports: [MapComponent],
  template: `<pn-map
    [marskers]="markers"
    (updatedPageMarkers)="pages.push($event)"
    (updatedGeoAddresses)="found.push($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  markers: MapMarker[] = [];
  readonly pages: MapMarker[][] = [];
  readonly found: GeoLocation[][] = [];
}

describe('MapComponent', () => {
  let fixture: ComponentFixture<Page>;
  let asked: string[];
  let isFromCache = false;

  const find = (address: string): Observable<GeocodedAddress> => {
    asked.push(address);
    const number = parseInt(address, 10);
    const geo = number
      ? { formatted_address: `${address}, Alexandria`, place_id: address, geometry: { location: { lat: number, lng: 10 } } }
      : null;
    return of({ address, geo, isFromCache });
  };

  const show = async (markers: MapMarker[]): Promise<Page> => {
    fixture = TestBed.createComponent(Page);
    const page = Object.assign(fixture.componentInstance, { markers });
    fixture.detectChanges();
    await vi.waitFor(() => expect(page.pages.length).toBeGreaterThan(0));
    return page;
  };

  beforeEach(() => {
    [asked, isFromCache] = [[], false];
    vi.stubGlobal(
      'ResizeObserver',
      class {
        observe() {}
        disconnect() {}
      },
    );
    playServer(provideTranslateService());
    settings.maps.tiles = 'https://tiles.test/{z}/{x}/{y}.png';
    vi.spyOn(TestBed.inject(ScriptService), 'loadLibrary').mockReturnValue(of(undefined));
    vi.spyOn(TestBed.inject(MapService), 'getGeocoderAddress').mockImplementation(find);
  });
  afterEach(() => {
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  it('stays away without pictures of the deployment and without a key of the church', () => {
    settings.maps.tiles = '';
    fixture = TestBed.createComponent(Page);
    fixture.componentInstance.markers = addressesUpTo(1);
    fixture.detectChanges();
    expect((fixture.nativeElement as HTMLElement).querySelector('pn-map')).toHaveProperty('hidden', true);
    expect(asked).toEqual([]);
  });

  it('asks for each address once and writes the found places into the records of the page', async () => {
    const markers: MapMarker[] = [
      { formattedAddress: '1 King Street' },
      { formattedAddress: 'nowhere' },
      { formattedAddress: '1 King Street' },
      { lat: 5, lng: 6, formattedAddress: 'known' },
      {},
    ];
    const { found } = await show(markers);
    expect(asked).toEqual(['1 King Street', 'nowhere']);
    expect(markers[2]).toEqual({ lat: 1, lng: 10, formattedAddress: '1 King Street, Alexandria' });
    expect(found).toEqual([[expect.objectContaining({ LoweredAddress: '1 king street', Latitude: 1, Longitude: 10 })]]);
  });

  it('goes on without a pause while every address is known already', async () => {
    isFromCache = true;
    const { pages, found } = await show(addressesUpTo(12));
    await vi.waitFor(() => expect(pages.map(({ length }) => length)).toEqual([5, 5, 2]));
    expect(found.map(({ length }) => length)).toEqual([12]);
  });

  it.each([
    ['after a page with a failure', [{ formattedAddress: 'nowhere' }, ...addressesUpTo(5)], [1800, 3000], 4],
    ['after a page that was found', addressesUpTo(6), [500, 1500], 5],
  ])('waits %s, and a map that closes meanwhile reports what it has found', async (_, markers, pause, count) => {
    const random = vi.spyOn(NumberUtility.prototype, 'getRandomNumber').mockReturnValue(50);
    const { found } = await show(markers);
    expect(random).toHaveBeenCalledWith(...pause);
    expect(found).toEqual([]);
    fixture.destroy();
    expect(found.map(({ length }) => length)).toEqual([count]);
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(asked).toHaveLength(5);
  });
});
