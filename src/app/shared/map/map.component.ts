import {
  AfterViewInit,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  NgZone,
  OnChanges,
  OnDestroy,
  Output,
  SimpleChanges,
  ViewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { asapScheduler, debounceTime, finalize, firstValueFrom, observeOn, Subject, Subscription } from 'rxjs';
import { Geolocation } from '@app/core/native/device-groups';
import { ScriptService } from '@app/core/scripts/script.service';
import { GoogleMaps } from '@app/core/services/google-maps';
import { FoundPlace, GeocodedAddress, MapService } from '@app/core/services/map.service';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { BrandedAppService } from '@app/core/start/branded-app.service';
import { untilLoaded } from '@app/core/start/until-loaded';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { NumberUtility } from '@app/core/utilities/number.utility';
import { compareVersions } from '@app/core/utilities/versions';
import { IconComponent } from '../icon/icon.component';
import { lookUpInPages } from './address-lookup';
import { MapAutocompleteComponent } from './map-autocomplete.component';
import type { MapGround } from './map-ground';
import { GeoLocation, MapCustomElement, MapMarker, Pin, Position } from './map-records';
import type { ProviderGround } from './provider-ground';

/** The last phone app whose shell can't ask for the device's position. */
const LAST_WITHOUT_POSITION = '6.1.4';
const VIEW_PAUSE = 150;

/** So many pins are all drawn, wherever they are. */
const FEW = 500;
/** Pins as close as this can't be told apart. Both are in pixels; the world is as wide as this at zoom 0. */
const SPOT = 12;
const WORLD = 256;

/**
 * A map with pins. Markers without coordinates are looked up by their address and get their coordinates written in.
 * With `canUpdateMarker` a person moves the pin, searches a place or takes the device's position.
 */
@Component({
  selector: 'pn-map',
  host: { '[hidden]': '!maps.isAvailable' },
  imports: [IconComponent, MapAutocompleteComponent, TranslatePipe],
  templateUrl: './map.component.html',
  styleUrl: './map.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MapComponent implements AfterViewInit, OnChanges, OnDestroy {
  /** In pixels, or a length with its unit. */
  @Input() height: number | string = 300;
  @Input() zoom = 8;
  @Input({ transform: booleanAttribute }) canUpdateMarker = false;
  @Input({ transform: booleanAttribute }) disableInfoWindow = false;
  @Input() customElement?: MapCustomElement | null;
  @Input() marskers?: MapMarker[] | null;
  @Input() zoomControl = true;
  /** One address to look up and show as the only pin. */
  @Input() formattedAddress?: string | null;

  @Output() readonly openWindow = new EventEmitter<MapMarker>();
  @Output() readonly updatedPageMarkers = new EventEmitter<MapMarker[]>();
  @Output() readonly updatedGeoAddresses = new EventEmitter<GeoLocation[]>();
  @Output() readonly visibleMarkersChanged = new EventEmitter<MapMarker[]>();

  protected autoCompleteSearch = '';

  @ViewChild('ground', { static: true }) private readonly element!: ElementRef<HTMLElement>;
  @ViewChild('info', { static: true }) private readonly info!: ElementRef<HTMLElement>;
  @ViewChild('start', { static: true }) private readonly startCorner!: ElementRef<HTMLElement>;
  @ViewChild('end', { static: true }) private readonly endCorner!: ElementRef<HTMLElement>;
  private readonly numberUtility = new NumberUtility();
  private readonly zone = inject(NgZone);
  private readonly scripts = inject(ScriptService);
  protected readonly maps = inject(MapService);
  private readonly provider = inject(GoogleMaps);
  private readonly app = inject(BrandedAppService);
  private readonly translate = inject(TranslateService);
  private ground?: MapGround | ProviderGround;
  private pins: Pin[] = [];
  private chosen?: Pin;
  private isCentered = false;
  private isDestroyed = false;
  private markersLookup?: Subscription;
  private addressLookup?: Subscription;
  private readonly views = new Subject<void>();

  constructor() {
    this.views.pipe(debounceTime(VIEW_PAUSE)).subscribe(() => {
      this.drawPins();
      this.visibleMarkersChanged.emit(this.pinsInView().map(({ markerInfo }) => markerInfo));
    });
  }

  protected get cssHeight(): string {
    return Number(this.height) ? `${this.height}px` : `${this.height}`;
  }

  protected get canLocate(): boolean {
    if (!this.canUpdateMarker || !('geolocation' in navigator)) return false;
    return !environment.isNative || compareVersions(LAST_WITHOUT_POSITION, this.app.appInfo?.version);
  }

  ngAfterViewInit(): void {
    if (this.maps.isAvailable) this.create().catch((failure) => console.warn('The map could not be shown.', failure));
  }

  ngOnChanges({ marskers, formattedAddress, customElement }: SimpleChanges): void {
    if (customElement) this.showCustomElement(customElement.previousValue);
    if (!this.ground) return;
    if (marskers) this.placeMarkers();
    if (formattedAddress) this.locateAddress();
  }

  /** While the page still listens: the points that were found so far are reported now. */
  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.markersLookup?.unsubscribe();
    this.addressLookup?.unsubscribe();
    this.views.complete();
    this.ground?.remove();
  }

  /** The pin at exactly this point bounces until it is clicked or another one is asked for. */
  locateAddressOnMap(lat: number, lng: number): void {
    this.chosen = this.pins.find(({ position }) => position.lat === lat && position.lng === lng);
    this.drawPins();
    this.ground?.bounce(this.chosen);
  }

  protected choosePlace({ geometry, formatted_address }: FoundPlace): void {
    this.autoCompleteSearch = formatted_address;
    this.movePin(geometry.location, formatted_address);
  }

  protected async useDevicePosition(): Promise<void> {
    try {
      const { coords } = await Geolocation.getCurrentPosition();
      this.autoCompleteSearch = '';
      this.movePin({ lat: coords.latitude, lng: coords.longitude });
    } catch (error) {
      // Not a refusal, but a lost file of the program.
      if (error instanceof TypeError) throw error;
      new NotificationsUtility().showMessage(this.translate.instant('map.noLocation'), 'error');
    }
  }

  private async create(): Promise<void> {
    const Ground = await untilLoaded(async () => (this.maps.hasOwnTiles ? await this.ownGround() : await this.providerGround()));
    if (this.isDestroyed) return;
    const { tiles, attribution } = settings.maps;
    const inZone =
      <Values extends unknown[]>(action: (...values: Values) => void) =>
      (...values: Values) =>
        this.zone.run(() => action(...values));
    this.ground = this.zone.runOutsideAngular(
      () =>
        new Ground(this.element.nativeElement, {
          zoom: this.zoom,
          zoomControl: this.zoomControl,
          canMovePins: this.canUpdateMarker,
          tiles,
          attribution,
          onClick: inZone((pin: Pin) => this.openInfo(pin)),
          onMoved: inZone((position: Position) => this.reportMove(position)),
          onView: inZone(() => this.views.next()),
        }),
    );
    this.placeMarkers();
    this.locateAddress();
  }

  private async ownGround() {
    const [{ MapGround }] = await Promise.all([import('./map-ground'), firstValueFrom(this.scripts.loadLibrary('maps'))]);
    return MapGround;
  }

  private async providerGround() {
    const [{ ProviderGround }] = await Promise.all([import('./provider-ground'), this.provider.load()]);
    return ProviderGround;
  }

  private showCustomElement(former?: MapCustomElement | null): void {
    former?.element.remove();
    if (!this.customElement) return;
    const corner = this.customElement.position === 'LEFT_BOTTOM' ? this.startCorner : this.endCorner;
    corner.nativeElement.append(this.customElement.element);
  }

  private placeMarkers(): void {
    this.markersLookup?.unsubscribe();
    this.clearPins();
    const markers = this.marskers ?? [];
    this.addPins(markers.filter(hasPosition));
    const unknown = markers.filter((marker) => !hasPosition(marker) && marker.formattedAddress);
    if (unknown.length) this.markersLookup = this.lookUp(unknown);
    else this.fit();
  }

  private lookUp(markers: MapMarker[]): Subscription {
    const found: GeoLocation[] = [];
    const addresses = [...new Set(markers.map(({ formattedAddress }) => formattedAddress!))];
    const find = (address: string) => this.maps.getGeocoderAddress(address);
    return lookUpInPages(addresses, find, (from, to) => this.numberUtility.getRandomNumber(from, to))
      .pipe(
        observeOn(asapScheduler),
        finalize(() => this.updatedGeoAddresses.emit(found)),
      )
      .subscribe({
        next: (answers) => {
          const located = answers.flatMap((answer) => withPosition(markers, answer));
          found.push(...answers.filter(({ geo }) => geo).map(locationOf));
          this.addPins(located);
          this.updatedPageMarkers.emit(located);
          if (located.length) this.views.next();
        },
        complete: () => this.fit(),
      });
  }

  private locateAddress(): void {
    this.addressLookup?.unsubscribe();
    if (!this.formattedAddress) return;
    this.addressLookup = this.maps
      .getGeocoderAddress(this.formattedAddress)
      .pipe(observeOn(asapScheduler))
      .subscribe((answer) => {
        if (!answer.geo) return;
        this.clearPins();
        this.addPins([{ ...answer.geo.geometry.location, formattedAddress: answer.geo.formatted_address }]);
        this.updatedGeoAddresses.emit([locationOf(answer)]);
      });
  }

  private clearPins(): void {
    this.pins = [];
    this.chosen = undefined;
    this.isCentered = false;
  }

  private addPins(markers: MapMarker[]): void {
    const added = markers.map((markerInfo) => ({
      position: { lat: markerInfo.lat!, lng: markerInfo.lng! },
      label: markerInfo.label ?? '',
      markerInfo,
    }));
    this.pins.push(...added);
    this.drawPins();
    if (this.isCentered || !this.pins.length) return;
    this.ground!.center(this.pins[Math.floor(this.pins.length / 2)].position);
    this.isCentered = true;
  }

  /** One pin alone keeps the zoom that the page asked for. */
  private fit(): void {
    if (this.pins.length > 1) this.ground!.fit(this.pins.map(({ position }) => position));
    this.views.next();
  }

  private movePin(position: Position, formattedAddress = ''): void {
    const [first] = this.pins;
    this.clearPins();
    this.addPins([{ ...first?.markerInfo, ...position, formattedAddress }]);
    this.reportMove(position, formattedAddress);
  }

  private reportMove({ lat, lng }: Position, GeoFormattedAddress = ''): void {
    if (!GeoFormattedAddress) this.autoCompleteSearch = '';
    this.updatedGeoAddresses.emit([
      { LoweredAddress: '', Latitude: lat, Longitude: lng, GeoFormattedAddress, PlaceId: '', RelatedMembers: [] },
    ]);
  }

  private openInfo(pin: Pin): void {
    this.chosen = pin;
    this.ground!.bounce();
    if (this.disableInfoWindow) return;
    this.openWindow.emit(pin.markerInfo);
    this.ground!.openInfo(pin, this.info.nativeElement);
  }

  private pinsInView(): Pin[] {
    return this.pins.filter((pin) => this.ground?.isInView(pin));
  }

  /** Of many pins only those in sight are drawn, and one for each spot: the others come as the map comes closer. */
  private drawPins(): void {
    if (!this.ground) return;
    if (this.pins.length <= FEW) return this.ground.draw(new Set(this.pins));
    const degrees = (SPOT * 360) / (WORLD * 2 ** this.ground.zoom);
    const spotOf = ({ lat, lng }: Position) => `${Math.round(lat / degrees)},${Math.round(lng / degrees)}`;
    const bySpot = new Map(this.pinsInView().map((pin) => [spotOf(pin.position), pin]));
    if (this.chosen) bySpot.set('', this.chosen);
    this.ground.draw(new Set(bySpot.values()));
  }
}

function hasPosition({ lat, lng }: MapMarker): boolean {
  return !!lat && !!lng;
}

/** Pages read the coordinates from their own records. */
function withPosition(markers: MapMarker[], { address, geo }: GeocodedAddress): MapMarker[] {
  if (!geo) return [];
  const located = markers.filter((marker) => !marker.lat && marker.formattedAddress === address);
  located.forEach((marker) => Object.assign(marker, geo.geometry.location, { formattedAddress: geo.formatted_address }));
  return located;
}

function locationOf({ address, geo }: GeocodedAddress): GeoLocation {
  const { geometry, formatted_address, place_id } = geo!;
  return {
    LoweredAddress: address.toLowerCase(),
    Latitude: geometry.location.lat,
    Longitude: geometry.location.lng,
    GeoFormattedAddress: formatted_address,
    PlaceId: place_id,
    RelatedMembers: [],
  };
}
