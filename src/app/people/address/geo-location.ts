/** A point that a map found for an address, and the people who live there. */
export interface GeoLocation {
  LoweredAddress: string;
  Latitude: number;
  Longitude: number;
  GeoFormattedAddress: string;
  PlaceId: string;
  RelatedMembers: number[];
}
