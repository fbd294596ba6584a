import { Constants } from '@app/core/constants/constants';
import type { GeoLocation } from '@app/shared/map/map-records';
import { Bare } from '../framework/answer';
import { anyone, Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { areaList, countryList, stateList } from './places';
import { people } from './records';

const { Constructs, Permissions } = Constants.Security;

const ALL: Text = { en: 'All', ar: 'الكل' };

/** A position that a map found for an address, and the people who live there. */
const geoLocation = is.record({
  GeoFormattedAddress: is.text(1000),
  Latitude: is.number,
  Longitude: is.number,
  RelatedMembers: is.ids,
} satisfies is.FieldsOf<GeoLocation, 'LoweredAddress' | 'PlaceId'>);

export const addressController: Controller = {
  ListCountries: get(anyone, (call) => new Bare(countryList(call.language, call.knownChurch?.CountryId ?? 0))),
  ListCities: get(anyone, (call) => new Bare(stateList(call.number('countryId')))),
  ListAreas: get(anyone, (call) => new Bare(areaList(call.store, call.number('cityId')))),
  ListAreasForCurrentChurchService: get(anyone, (call) => {
    const areas = areaList(call.store, call.knownChurch?.CityId ?? 0);
    return new Bare(call.flag('containDefault') ? [{ Key: 0, Value: call.say(ALL), IsDefault: true }, ...areas] : areas);
  }),

  AddGeoLocations: post(may(Constructs.Members, Permissions.Read), (call) => {
    for (const { RelatedMembers, Latitude, Longitude, GeoFormattedAddress } of call.read(is.list(geoLocation, 10_000))) {
      for (const id of RelatedMembers) {
        const person = call.findPerson(id);
        if (!person || person.Address.Latitude) continue;
        const Address = { ...person.Address, Latitude, Longitude, GeoFormattedAddress };
        call.store.save(people, { ...person, Address });
      }
    }
  }),
};
