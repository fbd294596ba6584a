import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { WindowWidth } from '@app/core/window/window-width';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MapComponent } from '@app/shared/map/map.component';
import type { GeoLocation, MapMarker } from '@app/shared/map/map-records';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import type { GoogleAddressVm } from './google-address-vm';

/** An address on a large map, where its pin can be moved. */
@Component({
  imports: [IconComponent, MapComponent, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  templateUrl: './google-map-modal.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GoogleMapModalComponent {
  protected readonly address = inject<GoogleAddressVm>(MAT_DIALOG_DATA);
  protected readonly start: MapMarker[] = this.startingMarkers();
  protected wording = this.address.geoFormattedAddress ?? '';
  private readonly dialog = inject<MatDialogRef<unknown, MapMarker | undefined>>(MatDialogRef);
  private readonly width = inject(WindowWidth);
  private current: MapMarker | undefined = this.start.at(0);
  /** The place that the address itself led to. */
  private found?: MapMarker;

  protected get isNarrow(): boolean {
    return this.width.isNarrowFor('tabs');
  }

  protected located([location]: GeoLocation[]): void {
    if (!location) return;
    const { Latitude: lat, Longitude: lng, GeoFormattedAddress: formattedAddress, LoweredAddress } = location;
    this.current = { lat, lng, label: '', formattedAddress };
    this.wording = formattedAddress;
    if (LoweredAddress) this.found = this.current;
  }

  protected update(): void {
    this.dialog.close(this.current);
  }

  /** A pin that was moved goes back; what was only looked up is still worth keeping. */
  protected cancel(): void {
    this.dialog.close(this.found);
  }

  private startingMarkers(): MapMarker[] {
    const { lat, lng, geoFormattedAddress } = this.address;
    return lat && lng ? [{ lat, lng, label: '', formattedAddress: geoFormattedAddress }] : [];
  }
}
