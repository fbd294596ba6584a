import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { MapComponent } from '@app/shared/map/map.component';
import type { GeoLocation, MapMarker } from '@app/shared/map/map-records';
import type { EventLocation } from '../../records/event-edit-vm';

/** Places the event on the map. */
@Component({
  selector: 'pn-manage-event-location',
  imports: [MapComponent],
  template: `<pn-map
    canUpdateMarker
    disableInfoWindow
    [zoom]="12"
    [zoomControl]="false"
    [marskers]="markers"
    (updatedGeoAddresses)="locationUpdated($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageEventLocationComponent {
  @Output() readonly locationChange = new EventEmitter<EventLocation>();
  protected markers: MapMarker[] = [];

  @Input() set location(location: EventLocation | null | undefined) {
    if (location) this.markers = [{ lat: location.Latitude, lng: location.Longitude }];
  }

  locationUpdated([place]: GeoLocation[]): void {
    if (!place) return;
    const { Latitude, Longitude, GeoFormattedAddress } = place;
    this.locationChange.emit({ Latitude, Longitude, GeoFormattedAddress });
  }
}
