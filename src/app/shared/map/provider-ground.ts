/// <reference types="google.maps" />
import type { GroundSettings, MapGround } from './map-ground';
import type { Pin, Position } from './map-records';

const SMALLEST_ZOOM = 2;
const LARGEST_ZOOM = 25;
/**
 * Pixels of padding that fitBounds keeps on each side.
 */
const ROOM_AROUND_PINS = 40;

/** The same as `MapGround`, drawn by the provider at which the church has a key. Its script is there already. */
export class ProviderGround implements Pick<MapGround, keyof MapGround> {
  private readonly map: google.maps.Map;
  /** The provider's newer pins need a map that the key's owner has set up there. */
  private readonly markers = new Map<Pin, google.maps.Marker>();
  private readonly info = new google.maps.InfoWindow();

  constructor(
    element: HTMLElement,
    private readonly settings: GroundSettings,
  ) {
    this.map = new google.maps.Map(element, {
      center: { lat: 0, lng: 0 },
      zoom: SMALLEST_ZOOM,
      minZoom: SMALLEST_ZOOM,
      maxZoom: LARGEST_ZOOM,
      zoomControl: settings.zoomControl,
      fullscreenControl: false,
      streetViewControl: false,
      mapTypeControl: false,
    });
    // The map fires idle once a pan or zoom has settled, so onView isn't called for each frame of
    // a movement.
    this.map.addListener('idle', () => settings.onView());
  }

  remove(): void {
    // An empty set makes draw take each marker off the map and forget it.
    this.draw(new Set());
    google.maps.event.clearInstanceListeners(this.map);
  }

  get zoom(): number {
    return this.map.getZoom() ?? SMALLEST_ZOOM;
  }

  draw(pins: ReadonlySet<Pin>): void {
    // Pins are matched by object identity, so an equal copy gets a new marker. The delete returns
    // true here, which lets the chain go on to setMap(null).
    this.markers.forEach((marker, pin) => !pins.has(pin) && this.markers.delete(pin) && marker.setMap(null));
    pins.forEach((pin) => !this.markers.has(pin) && this.add(pin));
  }

  private add(pin: Pin): void {
    const { canMovePins, onClick, onMoved } = this.settings;
    const title = pin.label || pin.markerInfo.formattedAddress || '';
    const marker = new google.maps.Marker({ map: this.map, position: pin.position, title, draggable: canMovePins });
    marker.addListener('click', () => onClick(pin));
    marker.addListener('dragend', () => onMoved(marker.getPosition()!.toJSON()));
    this.markers.set(pin, marker);
  }

  center(position: Position): void {
    const { zoom, canMovePins } = this.settings;
    this.map.setCenter(position);
    // Movable pins keep a closer view: with a set zoom of 15, a map at 18 stays at 18 and one at
    // 10 goes to 15. Otherwise the set zoom applies.
    this.map.setZoom(canMovePins ? Math.max(zoom, this.zoom) : zoom);
  }

  fit(positions: Position[]): void {
    const bounds = new google.maps.LatLngBounds();
    for (const position of positions) bounds.extend(position);
    this.map.fitBounds(bounds, ROOM_AROUND_PINS);
  }

  isInView({ position }: Pin): boolean {
    // The bounds are undefined until the map is laid out; a pin then counts as out of view.
    return !!this.map.getBounds()?.contains(position);
  }

  bounce(bouncing?: Pin): void {
    // Without an argument no pin matches, so each animation stops.
    this.markers.forEach((marker, pin) => marker.setAnimation(pin === bouncing ? google.maps.Animation.BOUNCE : null));
  }

  openInfo(pin: Pin, content: HTMLElement): void {
    this.info.setContent(content);
    // One window serves all pins, so opening it here moves it from its earlier pin.
    this.info.open({ map: this.map, anchor: this.markers.get(pin) });
  }
}
