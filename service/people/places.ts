import { KeyValue } from '@app/core/data/key-value';
import { kind, Store, Stored } from '../framework/store';

/** Country codes; a country's id is its place in the list, counted from 1 and fixed for good. */
const COUNTRIES =
  'AF AL DZ AD AO EG AG AR AM AU AT AZ BS BH BD BB BY BE BZ BJ BT BO BA BW BR BN BG BF BI KH CM CA CV CF TD CL CN CO KM CG CD CR CI HR CU CY CZ DK DJ DM DO EC SV GQ ER EE SZ ET FJ FI FR GA GM GE DE GH GR GD GT GN GW GY HT HN HU IS IN ID IR IQ IE IL IT JM JP JO KZ KE KI KW KG LA LV LB LS LR LY LI LT LU MG MW MY MV ML MT MH MR MU MX FM MD MC MN ME MA MZ MM NA NR NP NL NZ NI NE NG KP MK NO OM PK PW PS PA PG PY PE PH PL PT QA RO RU RW KN LC VC WS SM ST SA SN RS SC SL SG SK SI SB SO ZA KR SS ES LK SD SR SE CH SY TW TJ TZ TH TL TG TO TT TN TR TM TV UG UA AE GB US UY UZ VU VA VE VN YE ZM ZW'.split(
    ' ',
  );

/** The codes by which the countries of the list are called, in its order. */
const CALLING_CODES =
  '93 355 213 376 244 20 1 54 374 61 43 994 1 973 880 1 375 32 501 229 975 591 387 267 55 673 359 226 257 855 237 1 238 236 235 56 86 57 269 242 243 506 225 385 53 357 420 45 253 1 1 593 503 240 291 372 268 251 679 358 33 241 220 995 49 233 30 1 502 224 245 592 509 504 36 354 91 62 98 964 353 972 39 1 81 962 7 254 686 965 996 856 371 961 266 231 218 423 370 352 261 265 60 960 223 356 692 222 230 52 691 373 377 976 382 212 258 95 264 674 977 31 64 505 227 234 850 389 47 968 92 680 970 507 675 595 51 63 48 351 974 40 7 250 1 1 1 685 378 239 966 221 381 248 232 65 421 386 677 252 27 82 211 34 94 249 597 46 41 963 886 992 255 66 670 228 676 1 216 90 993 688 256 380 971 44 1 598 998 678 39 58 84 967 260 263'.split(
    ' ',
  );

/** The states or provinces of the countries where most churches are. */
const STATES: Record<string, string> = {
  US: 'Alabama|Alaska|Arizona|Arkansas|California|Colorado|Connecticut|Delaware|District of Columbia|Florida|Georgia|Hawaii|Idaho|Illinois|Indiana|Iowa|Kansas|Kentucky|Louisiana|Maine|Maryland|Massachusetts|Michigan|Minnesota|Mississippi|Missouri|Montana|Nebraska|Nevada|New Hampshire|New Jersey|New Mexico|New York|North Carolina|North Dakota|Ohio|Oklahoma|Oregon|Pennsylvania|Rhode Island|South Carolina|South Dakota|Tennessee|Texas|Utah|Vermont|Virginia|Washington|West Virginia|Wisconsin|Wyoming',
  EG: 'Alexandria|Aswan|Asyut|Beheira|Beni Suef|Cairo|Dakahlia|Damietta|Faiyum|Gharbia|Giza|Ismailia|Kafr El Sheikh|Luxor|Matrouh|Minya|Monufia|New Valley|North Sinai|Port Said|Qalyubia|Qena|Red Sea|Sharqia|Sohag|South Sinai|Suez',
  CA: 'Alberta|British Columbia|Manitoba|New Brunswick|Newfoundland and Labrador|Northwest Territories|Nova Scotia|Nunavut|Ontario|Prince Edward Island|Quebec|Saskatchewan|Yukon',
  GB: 'England|Northern Ireland|Scotland|Wales',
  AU: 'Australian Capital Territory|New South Wales|Northern Territory|Queensland|South Australia|Tasmania|Victoria|Western Australia',
  DE: 'Baden-Württemberg|Bayern|Berlin|Brandenburg|Bremen|Hamburg|Hessen|Mecklenburg-Vorpommern|Niedersachsen|Nordrhein-Westfalen|Rheinland-Pfalz|Saarland|Sachsen|Sachsen-Anhalt|Schleswig-Holstein|Thüringen',
  AT: 'Burgenland|Kärnten|Niederösterreich|Oberösterreich|Salzburg|Steiermark|Tirol|Vorarlberg|Wien',
  CH: 'Aargau|Appenzell Ausserrhoden|Appenzell Innerrhoden|Basel-Landschaft|Basel-Stadt|Bern|Fribourg|Genève|Glarus|Graubünden|Jura|Luzern|Neuchâtel|Nidwalden|Obwalden|Schaffhausen|Schwyz|Solothurn|St. Gallen|Thurgau|Ticino|Uri|Valais|Vaud|Zug|Zürich',
};

const FIRST_STATE = 201;
/** A country without a list of its own has one entry, named after it. */
const FIRST_WHOLE_COUNTRY = 501;

export interface State {
  Id: number;
  CountryId: number;
  Name: string;
}

/** A city; people type the ones that are missing. */
export interface Area extends Stored {
  CityId: number;
  Name: string;
}

export const areas = kind<Area>('area');

export const countryCode = (id: number): string => COUNTRIES[id - 1] ?? '';
export const callingCode = (id: number): string => CALLING_CODES[id - 1] ?? '';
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
