import type { MapMarker } from '@app/shared/map/map-records';

/** A person with an address, as the people's list answers for the map. */
export interface MapPersonItem {
  MemberId: number;
  FullName: string;
  PhotoPath: string | null;
  Latitude: number | null;
  Longitude: number | null;
  FormattedAddress: string | null;
}

/** A marker for the people who live at one place. */
export interface PeopleMarker extends MapMarker {
  members: MapPersonItem[];
}

export const hasPosition = ({ Latitude, Longitude }: MapPersonItem): boolean => !!Latitude && !!Longitude;

/**
 * One marker for each stored position and for each address that is still to be found.
 * Where neither is known, nobody can be shown.
 */
export function markersOf(people: readonly MapPersonItem[]): PeopleMarker[] {
  const markers: PeopleMarker[] = [];
  const byPosition = new Map<string, PeopleMarker>();
  const byAddress = new Map<string, PeopleMarker>();
  for (const person of people) {
    const { FullName: label, Latitude: lat, Longitude: lng, FormattedAddress } = person;
    const formattedAddress = FormattedAddress?.trim() ?? '';
    const isLocated = hasPosition(person);
    if (!isLocated && !formattedAddress) continue;
    const neighbours = isLocated ? byPosition.get(`${lat},${lng}`) : byAddress.get(formattedAddress);
    if (neighbours) {
      neighbours.members.push(person);
      continue;
    }
    const marker = { label, formattedAddress, members: [person], ...(isLocated && { lat, lng }) };
    markers.push(marker);
    if (isLocated) byPosition.set(`${lat},${lng}`, marker);
    if (formattedAddress && !byAddress.has(formattedAddress)) byAddress.set(formattedAddress, marker);
  }
  return markers;
}
