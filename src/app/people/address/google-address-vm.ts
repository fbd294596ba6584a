/** An address on its way to the map. */
export interface GoogleAddressVm {
  /** The address on one line, by which it is found. */
  formattedAddress: string;
  /** The wording of the place that was found or stored. */
  geoFormattedAddress: string | null;
  lat: number | null;
  lng: number | null;
  /** The pin may be moved. */
  canEditAddress: boolean;
}
