import { inject, Injectable } from '@angular/core';
import { DialogUtilityService, FULL_WIDTH_ON_PHONES } from '@app/shared/dialogs/dialog-utility.service';
import type { MapPeopleDialogData } from './map-people.component';

/** Opens the map of people; its code loads with the first one. */
@Injectable({ providedIn: 'root' })
export class MapPeopleDialogService {
  private readonly dialogs = inject(DialogUtilityService);

  async openModal(data: MapPeopleDialogData): Promise<void> {
    const { MapPeopleComponent } = await import('./map-people.component');
    this.dialogs.openDialogInsideZone(MapPeopleComponent, data, 'lg', FULL_WIDTH_ON_PHONES, true);
  }
}
