/** A place that a page wants on the map. The map fills in what it finds out about it. */
export interface MapMarker {
  lat?: number | null;
  lng?: number | null;
  /** Without coordinates: the address to look up. */
  formattedAddress?: string | null;
  label?: string | null;
  [own: string]: any;
}

export interface Position {
  lat: number;
  lng: number;
}

export interface Pin {
  position: Position;
  label: string;
  markerInfo: MapMarker;
}

/** A point that the map has found, for the service to keep. */
export interface GeoLocation {
  /** The address that was looked up, in lower case; empty when the point came another way. */
  LoweredAddress: string;
  Latitude: number;
  Longitude: number;
  GeoFormattedAddress: string;
  PlaceId: string;
  /** The ids of the people who live there; the page fills them in. */
  RelatedMembers: number[];
}

/** A page's own element on the map. */
export interface MapCustomElement {
  element: HTMLElement;
  position: 'RIGHT_BOTTOM' | 'LEFT_BOTTOM';
}
