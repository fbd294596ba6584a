import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MapService } from '@app/core/services/map.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { MapComponent } from '@app/shared/map/map.component';
import type { GeoLocation, MapCustomElement, MapMarker } from '@app/shared/map/map-records';
import type { GoogleAddressVm } from './google-address-vm';
import { GoogleMapModalService } from './google-map-modal.service';

/** Where a person lives. An address without a stored place is looked up, and the place reported. */
@Component({
  selector: 'pn-member-map',
  imports: [MapComponent, TranslatePipe],
  template: `@if (isGoogleMapsLinkVisible) {
      <pn-map
        [height]="300"
        [zoom]="12"
        [zoomControl]="false"
        [disableInfoWindow]="true"
        [customElement]="button"
        [marskers]="markers"
        [formattedAddress]="markers.length ? '' : address.formattedAddress"
        (updatedGeoAddresses)="found($event)"
      />
    } @else {
      <p>{{ 'map.addressNotWritten' | translate }}</p>
    }`,
  styles: `
    :host {
      display: block;
      min-height: 300px;
    }
    p {
      padding-block: var(--space-5);
      color: var(--text-soft);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberMapComponent implements OnInit {
  @Input() isView = false;
  /** The address says enough to be found. */
  @Input() isGoogleMapsLinkVisible = false;
  /** The place was found by itself. */
  @Output() readonly markerLoaded = new EventEmitter<GeoLocation>();
  @Output() readonly pinMoved = new EventEmitter<GeoLocation>();

  protected address!: GoogleAddressVm;
  protected markers: MapMarker[] = [];
  protected button?: MapCustomElement;
  private readonly maps = inject(MapService);
  private readonly modal = inject(GoogleMapModalService);
  private readonly translate = inject(TranslateService);

  @Input({ required: true }) set googleAddress(address: GoogleAddressVm) {
    this.address = { ...address };
    const { lat, lng, geoFormattedAddress } = address;
    this.markers = lat && lng ? [{ lat, lng, label: '', formattedAddress: geoFormattedAddress }] : [];
  }

  ngOnInit(): void {
    if (this.address.canEditAddress) this.button = this.newButton('map.editLoc', () => this.movePin());
    else if (this.isView) this.button = this.newButton('map.viewInGoogleMaps', () => this.openMapsSite());
  }

  protected found([location]: GeoLocation[]): void {
    if (location) this.report(location, this.markerLoaded);
  }

  private movePin(): void {
    this.modal
      .openModal(this.address)
      .afterClosed()
      .subscribe((marker) => marker && this.report(this.placeOf(marker), this.pinMoved));
  }

  private placeOf(marker: MapMarker): GeoLocation {
    this.markers = [marker];
    return {
      LoweredAddress: '',
      Latitude: marker.lat!,
      Longitude: marker.lng!,
      GeoFormattedAddress: marker.formattedAddress ?? '',
      PlaceId: '',
      RelatedMembers: [],
    };
  }

  private report(location: GeoLocation, output: EventEmitter<GeoLocation>): void {
    const { Latitude: lat, Longitude: lng, GeoFormattedAddress: geoFormattedAddress } = location;
    Object.assign(this.address, { lat, lng, geoFormattedAddress });
    output.emit(location);
  }

  private openMapsSite(): void {
    const { lat, lng } = this.address;
    if (lat && lng) this.maps.openAddressOnGoogleMapsWindow(lat, lng);
  }

  /** The map takes an element of its own into its corner. */
  private newButton(textKey: string, click: () => void): MapCustomElement {
    const element = document.createElement('button');
    element.type = 'button';
    element.className = 'btn btn-primary';
    element.textContent = this.translate.instant(textKey);
    element.addEventListener('click', click);
    return { element, position: 'RIGHT_BOTTOM' };
  }
}
