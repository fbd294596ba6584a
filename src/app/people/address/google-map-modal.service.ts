import { inject, Injectable } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { MapMarker } from '@app/shared/map/map-records';
import type { GoogleAddressVm } from './google-address-vm';
import { GoogleMapModalComponent } from './google-map-modal.component';

/** Has a person put an address in its place on the map; closes with the place, or with nothing. */
@Injectable({ providedIn: 'root' })
export class GoogleMapModalService {
  private readonly dialogs = inject(DialogUtilityService);

  openModal(address: GoogleAddressVm): MatDialogRef<GoogleMapModalComponent, MapMarker | undefined> {
    return this.dialogs.openDialog(GoogleMapModalComponent, address, 'lg', '', true);
  }
}
