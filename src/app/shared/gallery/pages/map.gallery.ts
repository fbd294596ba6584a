/*
 * Shows a map with several people, a map with a marker that can be moved, and an embedded map. Map
 * settings are changed as soon as this module is imported, before a component is created, and the
 * change applies to all users of that shared object. Events of the maps fill the fields that the
 * template prints.
 */
import { JsonPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { settings } from '@app/core/settings/settings';
import { MapComponent } from '../../map/map.component';
import { MapEmbedComponent } from '../../map/map-embed.component';
import type { GeoLocation, MapMarker } from '../../map/map-records';

/** No church is signed in here whose key could count. */
Object.assign(settings.maps, {
  tiles: 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
  attribution: '&copy; OpenStreetMap',
  geocoder: '/api/places?q=',
});

const TOWN = { lat: 38.8148, lng: -77.061 };

@Component({
  imports: [JsonPipe, MapComponent, MapEmbedComponent],
  template: `
    <section class="pn-card mb-4">
      <h2>People</h2>
      <div class="row">
        <pn-map
          #map
          class="col-md-9"
          [height]="400"
          [zoom]="12"
          [marskers]="people"
          (openWindow)="opened = $event"
          (visibleMarkersChanged)="visible = $event"
        >
          <div windoInfo>{{ opened?.label }}<br />{{ opened?.formattedAddress }}</div>
        </pn-map>
        <ul class="col-md-3" aria-label="In view">
          @for (person of visible; track person) {
            <li>
              <button type="button" class="btn-link" (click)="map.locateAddressOnMap(person.lat!, person.lng!)">
                {{ person.label }}
              </button>
            </li>
          }
        </ul>
      </div>
    </section>
    <section class="pn-card mb-4">
      <h2>Where is it?</h2>
      <pn-map canUpdateMarker disableInfoWindow [zoom]="12" [marskers]="place" (updatedGeoAddresses)="location = $event[0]" />
      <pre>{{ location | json }}</pre>
    </section>
    <section class="pn-card">
      <h2>Embedded</h2>
      <pn-map-embed [lat]="place[0].lat" [lng]="place[0].lng" />
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MapGallery {
  /**
   * Spreads the markers around the town so that they don't overlap: index 0 lies exactly on it,
   * and index 1 at about 38.8232, -77.051.
   */
  readonly people: MapMarker[] = ['Mariam', 'Mina', 'Sara', 'Amir'].map((label, at) => ({
    label,
    lat: TOWN.lat + Math.sin(at) / 100,
    lng: TOWN.lng + at / 100,
    formattedAddress: `${12 + at} King Street, Alexandria`,
  }));
  /**
   * A copy, so that changing the marker leaves TOWN as it is. The embedded map reads place[0], so
   * the list must not be empty.
   */
  readonly place: MapMarker[] = [{ ...TOWN }];
  /**
   * Replaced by the first map whenever its visible markers change; the list beside the map is
   * empty until then.
   */
  visible: MapMarker[] = [];
  opened?: MapMarker;
  location?: GeoLocation;
}
