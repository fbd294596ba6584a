/// <reference lib="dom" />
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Hono } from 'hono';

export const PLAYED_MAPS_KEY = 'maps_played';

const FOLDER = '/service/maps';
const LIBRARY = join('node_modules', 'leaflet', 'dist');
const TILES = 'https://tile.openstreetmap.org/{z}/{x}/{y}.png';
const SOURCE = '&copy; <a href="https://www.openstreetmap.org/copyright" target="_blank">OpenStreetMap</a>';

/** What the functions of the map library give is only handed on here. */
type Drawn = any;
interface Point {
  lat: number;
  lng: number;
}

/**
 * Runs in the browser in place of the map provider's script, on an open map. It is sent as its own text, so it uses nothing
 * around it. Like the provider's, it has its classes only once their libraries were asked for.
 */
function playedMaps(folder: string, tiles: string, source: string): void {
  const own = new URL((document.currentScript as HTMLScriptElement).src);
  const ready = own.searchParams.get('callback')!;
  const page = window as Drawn;
  const wait = (element: HTMLElement) => new Promise((resolve) => (element.onload = resolve));
  const style = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: `${folder}/leaflet.css` });
  const script = Object.assign(document.createElement('script'), { src: `${folder}/leaflet.js` });
  const point = ({ lat, lng }: Point) => ({ lat: () => lat, lng: () => lng, toJSON: () => ({ lat, lng }) });

  async function places(text: string) {
    const found: { display_name: string; place_id: number; lat: string; lon: string }[] = await (
      await fetch(`/api/places?q=${encodeURIComponent(text)}`)
    ).json();
    return found.map((one) => ({ ...one, id: `${one.place_id}`, location: point({ lat: +one.lat, lng: +one.lon }) }));
  }

  function libraries() {
    const leaflet = page.L;
    class Map {
      readonly drawn: Drawn;
      constructor(element: HTMLElement, { center, zoom, minZoom, maxZoom, zoomControl }: Drawn) {
        this.drawn = leaflet.map(element, { minZoom, maxZoom, zoomControl }).setView(center, zoom);
        leaflet.tileLayer(tiles, { maxZoom, maxNativeZoom: 19, attribution: source }).addTo(this.drawn);
        new ResizeObserver(() => this.drawn.invalidateSize()).observe(element);
      }
      addListener = (_idle: string, heard: () => void) => this.drawn.on('moveend', heard);
      setCenter = (center: Point) => this.drawn.setView(center, this.drawn.getZoom(), { animate: false });
      setZoom = (zoom: number) => this.drawn.setZoom(zoom, { animate: false });
      getZoom = () => this.drawn.getZoom();
      getBounds = () => this.drawn.getBounds();
      fitBounds = (bounds: LatLngBounds, room: number) =>
        this.drawn.fitBounds(bounds.points, { padding: [room, room], animate: false });
    }
    class LatLngBounds {
      readonly points: Point[] = [];
      extend = (added: Point) => this.points.push(added);
    }
    class Marker {
      readonly drawn: Drawn;
      constructor({ map, position, title, draggable }: Drawn) {
        this.drawn = leaflet.marker(position, { title, alt: title, draggable, keyboard: !!title }).addTo(map.drawn);
      }
      addListener = (event: string, heard: () => void) => this.drawn.on(event, heard);
      getPosition = () => point(this.drawn.getLatLng());
      setMap = () => this.drawn.remove();
      setAnimation = (kind: number | null) => this.drawn.getElement()?.classList.toggle('bouncing', kind !== null);
    }
    class InfoWindow {
      private content?: HTMLElement;
      setContent = (content: HTMLElement) => (this.content = content);
      open = ({ anchor }: Drawn) => anchor.drawn.unbindPopup().bindPopup(this.content).openPopup();
    }
    class Geocoder {
      async geocode({ address }: { address: string }) {
        const results = await places(address);
        if (!results.length) throw new Error('ZERO_RESULTS');
        return {
          results: results.map(({ id, display_name, location }) => ({
            ...{ place_id: id, formatted_address: display_name },
            geometry: { location },
          })),
        };
      }
    }
    const AutocompleteSuggestion = {
      async fetchAutocompleteSuggestions({ input }: { input: string }) {
        const suggestions = (await places(input)).map(({ id, display_name, location }) => {
          const fetchFields = async () => ({ place: { formattedAddress: display_name, location } });
          return { placePrediction: { placeId: id, text: { text: display_name }, toPlace: () => ({ fetchFields }) } };
        });
        return { suggestions };
      },
    };
    return {
      ...{ Map, LatLngBounds, Marker, InfoWindow, Geocoder },
      places: { AutocompleteSuggestion },
      Animation: { BOUNCE: 1 },
      event: { clearInstanceListeners: (map: Map) => map.drawn.remove() },
    };
  }

  const isLoaded = Promise.all([wait(style), wait(script)]);
  const importLibrary = () => isLoaded.then(() => Object.assign(page.google.maps, page.google.maps.Map ? {} : libraries()));
  page.google = { maps: { importLibrary } };
  document.head.append(style, script);
  setTimeout(() => page[ready]());
}

/** The compiler of the service wraps functions in a helper that keeps their names; the browser lacks it. */
const mapScript = () =>
  `{ const __name = (named) => named; (${playedMaps})(${[FOLDER, TILES, SOURCE].map((text) => JSON.stringify(text)).join()}); }`;

/** The provider at which the demo church has the key of its maps. */
export function serveMapProvider(app: Hono): void {
  app.get(`${FOLDER}/api.js`, (context) =>
    context.body(mapScript(), 200, { 'Content-Type': 'text/javascript', 'Cache-Control': 'no-cache' }),
  );
  for (const [file, type] of Object.entries({ 'leaflet.js': 'text/javascript', 'leaflet.css': 'text/css' }))
    app.get(`${FOLDER}/${file}`, async (context) =>
      context.body(await readFile(join(LIBRARY, file), 'utf8'), 200, { 'Content-Type': type }),
    );
  app.get(`${FOLDER}/images/:name{[\\w-]+\\.png}`, async (context) =>
    context.body(new Uint8Array(await readFile(join(LIBRARY, 'images', context.req.param('name')))), 200, {
      'Content-Type': 'image/png',
    }),
  );
}
