import * as leaflet from 'leaflet';
import type { Pin, Position } from './map-records';

export interface GroundSettings {
  zoom: number;
  zoomControl: boolean;
  canMovePins: boolean;
  /** The address of the map's pictures; without one the pins stand on a plain ground. */
  tiles: string;
  attribution: string;
  onClick(pin: Pin): void;
  onMoved(position: Position): void;
  /** The map shows another part of the world. */
  onView(): void;
}

const SMALLEST_ZOOM = 2;
const LARGEST_ZOOM = 25;
/** The pictures of the largest zooms are enlarged ones. */
const LARGEST_PICTURE_ZOOM = 19;

const PIN = `<svg viewBox="0 0 30 40" width="30" height="40"><path d="M15 39C10 30 2 24 2 14a13 13 0 0 1 26 0c0 10-8 16-13 25Z"/><circle cx="15" cy="14" r="5"/></svg>`;

/** The map itself: everything that is drawn by the map library. */
export class MapGround {
  private readonly map: leaflet.Map;
  private readonly markers = new Map<Pin, leaflet.Marker>();
  private readonly sizes: ResizeObserver;

  constructor(
    element: HTMLElement,
    private readonly settings: GroundSettings,
  ) {
    const { tiles, attribution, zoomControl } = settings;
    this.map = leaflet.map(element, { minZoom: SMALLEST_ZOOM, maxZoom: LARGEST_ZOOM, zoomControl, attributionControl: false });
    this.map.setView([0, 0], SMALLEST_ZOOM);
    if (tiles) {
      leaflet.tileLayer(tiles, { maxZoom: LARGEST_ZOOM, maxNativeZoom: LARGEST_PICTURE_ZOOM }).addTo(this.map);
      leaflet.control.attribution({ prefix: false }).addAttribution(attribution).addTo(this.map);
    }
    this.map.on('moveend', () => settings.onView());
    // A dialog gives the map its size after it has opened.
    this.sizes = new ResizeObserver(() => this.map.invalidateSize());
    this.sizes.observe(element);
  }

  remove(): void {
    this.sizes.disconnect();
    this.map.remove();
  }

  get zoom(): number {
    return this.map.getZoom();
  }

  /** Shows these pins and no others. */
  draw(pins: ReadonlySet<Pin>): void {
    this.markers.forEach((marker, pin) => !pins.has(pin) && this.markers.delete(pin) && marker.remove());
    pins.forEach((pin) => !this.markers.has(pin) && this.add(pin));
  }

  private add(pin: Pin): void {
    const { canMovePins, onClick, onMoved } = this.settings;
    const title = pin.label || pin.markerInfo.formattedAddress || '';
    const marker = leaflet.marker(pin.position, {
      draggable: canMovePins,
      title,
      // A nameless pin would be a stop that says nothing.
      keyboard: !!title,
      icon: leaflet.divIcon({
        className: 'pn-map-pin',
        html: PIN,
        iconSize: [30, 40],
        iconAnchor: [15, 39],
        popupAnchor: [0, -36],
      }),
    });
    marker.on('click', () => onClick(pin));
    marker.on('keypress', ({ originalEvent }) => (originalEvent as KeyboardEvent).key === 'Enter' && onClick(pin));
    marker.on('dragend', () => onMoved(marker.getLatLng()));
    this.markers.set(pin, marker.addTo(this.map));
  }

  /** Whoever has come closer to set a pin stays that close. */
  center(position: Position): void {
    const { zoom, canMovePins } = this.settings;
    this.map.setView(position, canMovePins ? Math.max(zoom, this.map.getZoom()) : zoom, { animate: false });
  }

  fit(positions: Position[]): void {
    this.map.fitBounds(leaflet.latLngBounds(positions), { padding: [40, 40], animate: false });
  }

  isInView({ position }: Pin): boolean {
    return this.map.getBounds().contains(position);
  }

  /** Only this pin bounces; without one none does. */
  bounce(bouncing?: Pin): void {
    this.markers.forEach((marker, pin) => marker.getElement()?.classList.toggle('bouncing', pin === bouncing));
  }

  openInfo(pin: Pin, content: HTMLElement): void {
    const marker = this.markers.get(pin)!;
    marker.unbindPopup().bindPopup(content).openPopup();
    // The page fills the window in after it has opened.
    setTimeout(() => marker.getPopup()?.update());
  }
}
