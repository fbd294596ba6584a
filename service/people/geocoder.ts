import { createHash } from 'node:crypto';
import { Hono } from 'hono';
import { Store } from '../framework/store';
import { people } from './records';

const MOST = 5;

/** The same place has the same id each time, which tells nothing of who lives there. */
const idOf = (place: string): number => createHash('sha256').update(place).digest().readUInt32LE();

/** Stands in for a geocoder: finds the addresses of the demo church. It is asked without a sign-in and names nobody. */
export function serveGeocoder(app: Hono, store: Store): void {
  app.get('/api/places', (context) => {
    const text = (context.req.query('q') ?? '').toLowerCase().trim();
    const places = new Map<string, { place_id: number; display_name: string; lat: string; lon: string }>();
    for (const { Address } of text ? store.all(people) : []) {
      const { AddressLine, Latitude, Longitude, GeoFormattedAddress: name } = Address;
      // A pin that somebody moved has no wording.
      if (!Latitude || !name) continue;
      const isMeant = name.toLowerCase().includes(text) || (AddressLine && text.startsWith(AddressLine.toLowerCase()));
      if (isMeant) places.set(name, { place_id: idOf(name), display_name: name, lat: String(Latitude), lon: String(Longitude) });
      if (places.size === MOST) break;
    }
    return context.json([...places.values()]);
  });
}
