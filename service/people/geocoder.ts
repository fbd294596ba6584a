import { Hono } from 'hono';
import { Store } from '../framework/store';
import { people } from './records';

const MOST = 5;

/** Stands in for a geocoder: finds the addresses of the demo church. It is asked without a sign-in and names nobody. */
export function serveGeocoder(app: Hono, store: Store): void {
  app.get('/api/places', (context) => {
    const text = (context.req.query('q') ?? '').toLowerCase().trim();
    const places = new Map<string, { place_id: number; display_name: string; lat: string; lon: string }>();
    for (const { Id, Address } of text ? store.all(people) : []) {
      const { AddressLine, Latitude, Longitude, GeoFormattedAddress: name } = Address;
      // A pin that somebody moved has no wording.
      if (!Latitude || !name) continue;
      const isMeant = name.toLowerCase().includes(text) || (AddressLine && text.startsWith(AddressLine.toLowerCase()));
      if (isMeant) places.set(name, { place_id: Id, display_name: name, lat: String(Latitude), lon: String(Longitude) });
      if (places.size === MOST) break;
    }
    return context.json([...places.values()]);
  });
}
