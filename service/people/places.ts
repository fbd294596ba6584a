import { KeyValue } from '@app/core/data/key-value';
import { kind, Store, Stored } from '../framework/store';

/** Country codes; a country's id is its place in the list, counted from 1 and fixed for good. */
const COUNTRIES =
  'AF AL DZ AD AO EG AG AR AM AU AT AZ BS BH BD BB BY BE BZ BJ BT BO BA BW BR BN BG BF BI KH CM CA CV CF TD CL CN CO KM CG CD CR CI HR CU CY CZ DK DJ DM DO EC SV GQ ER EE SZ ET FJ FI FR GA GM GE DE GH GR GD GT GN GW GY HT HN HU IS IN ID IR IQ IE IL IT JM JP JO KZ KE KI KW KG LA LV LB LS LR LY LI LT LU MG MW MY MV ML MT MH MR MU MX FM MD MC MN ME MA MZ MM NA NR NP NL NZ NI NE NG KP MK NO OM PK PW PS PA PG PY PE PH PL PT QA RO RU RW KN LC VC WS SM ST SA SN RS SC SL SG SK SI SB SO ZA KR SS ES LK SD SR SE CH SY TW TJ TZ TH TL TG TO TT TN TR TM TV UG UA AE GB US UY UZ VU VA VE VN YE ZM ZW'.split(
    ' ',
  );

/** The states or provinces of the countries where most churches are. */
const STATES: Record<string, string> = {
  US: 'Alabama|Alaska|Arizona|Arkansas|California|Colorado|Connecticut|Delaware|District of Columbia|Florida|Georgia|Hawaii|Idaho|Illinois|Indiana|Iowa|Kansas|Kentucky|Louisiana|Maine|Maryland|Massachusetts|Michigan|Minnesota|Mississippi|Missouri|Montana|Nebraska|Nevada|New Hampshire|New Jersey|New Mexico|New York|North Carolina|North Dakota|Ohio|Oklahoma|Oregon|Pennsylvania|Rhode Island|South Carolina|South Dakota|Tennessee|Texas|Utah|Vermont|Virginia|Washington|West Virginia|Wisconsin|Wyoming',
  EG: 'Alexandria|Aswan|Asyut|Beheira|Beni Suef|Cairo|Dakahlia|Damietta|Faiyum|Gharbia|Giza|Ismailia|Kafr El Sheikh|Luxor|Matrouh|Minya|Monufia|New Valley|North Sinai|Port Said|Qalyubia|Qena|Red Sea|Sharqia|Sohag|South Sinai|Suez',
  CA: 'Alberta|British Columbia|Manitoba|New Brunswick|Newfoundland and Labrador|Northwest Territories|Nova Scotia|Nunavut|Ontario|Prince Edward Island|Quebec|Saskatchewan|Yukon',
  GB: 'England|Northern Ireland|Scotland|Wales',
  AU: 'Australian Capital Territory|New South Wales|Northern Territory|Queensland|South Australia|Tasmania|Victoria|Western Australia',
};

const FIRST_STATE = 201;
/** A country without a list of its own has one entry, named after it. */
const FIRST_WHOLE_COUNTRY = 501;

export interface State {
  Id: number;
  CountryId: number;
  Name: string;
}

/** A city; people add the ones that are missing. */
export interface Area extends Stored {
  CityId: number;
  Name: string;
}

export const areas = kind<Area>('area');

export const countryCode = (id: number): string => COUNTRIES[id - 1] ?? '';
export const countryId = (code: string): number => COUNTRIES.indexOf(code) + 1;

const states: State[] = [
  ...Object.entries(STATES)
    .flatMap(([code, names]) => names.split('|').map((Name) => ({ CountryId: countryId(code), Name })))
    .map((state, index) => ({ ...state, Id: FIRST_STATE + index })),
  ...COUNTRIES.filter((code) => !(code in STATES)).map((code) => ({
    Id: FIRST_WHOLE_COUNTRY + countryId(code),
    CountryId: countryId(code),
    Name: countryName(countryId(code), 'en'),
  })),
];

export function countryName(id: number, language: string): string {
  const code = countryCode(id);
  return code ? (new Intl.DisplayNames([language || 'en'], { type: 'region' }).of(code) ?? code) : '';
}

export function countryList(language: string, defaultId: number): KeyValue<number, string>[] {
  return COUNTRIES.map((_, index) => ({
    Key: index + 1,
    Value: countryName(index + 1, language),
    IsDefault: index + 1 === defaultId,
  })).sort((a, b) => a.Value.localeCompare(b.Value));
}

export function statesOf(country: number): State[] {
  return states.filter((state) => state.CountryId === country);
}

export function stateNamed(country: string, name: string): State {
  return statesOf(countryId(country)).find((state) => state.Name === name)!;
}

export function stateList(country: number): KeyValue<number, string>[] {
  return statesOf(country).map(({ Id, Name }) => ({ Key: Id, Value: Name }));
}

export function areaList(store: Store, stateId: number): KeyValue<number, string>[] {
  return store
    .all(areas)
    .filter((area) => area.CityId === stateId)
    .map(({ Id, Name }) => ({ Key: Id, Value: Name }))
    .sort((a, b) => a.Value.localeCompare(b.Value));
}
