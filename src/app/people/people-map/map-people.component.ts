import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiService } from '@app/core/api/api.service';
import { BaseDialogComponent } from '@app/core/base/base-dialog-component';
import { quietly } from '@app/core/data/failures';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MapComponent } from '@app/shared/map/map.component';
import type { GeoLocation, MapMarker } from '@app/shared/map/map-records';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { AddressService } from '../address/address.service';
import { hasPosition, MapPersonItem, markersOf, PeopleMarker } from './people-markers';

export interface MapPeopleDialogData {
  /** The list's own path for bulk operations. */
  url: string;
  /** Whom to show. */
  filter: object;
}

const HEIGHT = '75vh';
const HEIGHT_IN_FULL_SCREEN = '82vh';

/** Shows where people live, and stores the positions that are found on the way. */
@Component({
  imports: [IconComponent, MapComponent, MatProgressBar, ModalTemplateComponent, PortionsDirective, SrcDirective, TranslatePipe],
  templateUrl: './map-people.component.html',
  styleUrl: './map-people.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MapPeopleComponent extends BaseDialogComponent implements OnInit {
  readonly model = {
    markers: null as PeopleMarker[] | null,
    /** Who is listed beside the map. */
    visiblePeopleWithMarkers: [] as MapPersonItem[],
    isLoadingMarkers: false,
    selectedMarker: null as MapMarker | null,
    mapHeight: HEIGHT,
  };

  private readonly data = inject<MapPeopleDialogData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);
  private readonly api = inject(ApiService);
  private readonly addresses = inject(AddressService);
  private readonly modals = inject(PnModalService);
  private readonly map = viewChild(MapComponent);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  get showNoResultMsg(): boolean {
    return this.model.markers?.length === 0;
  }

  ngOnInit(): void {
    const people = this.api.postData<MapPersonItem[] | null>(this.data.url, this.data.filter);
    this.requests.load(people, (found) => this.show(found ?? []));
  }

  showPeopleInView(markers: MapMarker[]): void {
    const people: MapPersonItem[] = markers.flatMap(({ ['members']: members }) => members);
    this.model.visiblePeopleWithMarkers = people.sort((a, b) => a.FullName.localeCompare(b.FullName));
  }

  /** The map has looked up its last address. */
  store(found: GeoLocation[]): void {
    this.model.isLoadingMarkers = false;
    if (!found.length) return;
    const locations = found.map((location) => ({ ...location, RelatedMembers: this.peopleAt(location) }));
    this.addresses.addGeoLocations(locations).pipe(quietly()).subscribe();
  }

  locate(person: MapPersonItem): void {
    const home = this.model.markers?.find(({ members }) => members.includes(person));
    if (home?.lat && home.lng) this.map()?.locateAddressOnMap(home.lat, home.lng);
  }

  openPerson({ MemberId }: MapPersonItem): void {
    if (MemberId) this.modals.openModal(this.GetMemberDashboardUrl(MemberId));
    this.dialog.close();
  }

  resize(isFullscreen: boolean): void {
    this.model.mapHeight = isFullscreen ? HEIGHT_IN_FULL_SCREEN : HEIGHT;
  }

  private show(people: MapPersonItem[]): void {
    const markers = markersOf(people);
    this.model.visiblePeopleWithMarkers = people.filter(hasPosition);
    this.model.isLoadingMarkers = markers.some(({ lat }) => !lat);
    this.model.markers = markers;
  }

  private peopleAt({ Latitude, Longitude }: GeoLocation): number[] {
    const here = this.model.markers!.filter(({ lat, lng }) => lat === Latitude && lng === Longitude);
    return here.flatMap(({ members }) => members.map(({ MemberId }) => MemberId));
  }
}
