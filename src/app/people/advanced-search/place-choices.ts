import type { Observable, Subscription } from 'rxjs';
import type { AddressService } from '../address/address.service';
import type { Places } from '../address/address-value';
import type { SearchArea } from './advanced-search-vm';
import type { MemberSearchModel } from './member-search-model';

/** The states and cities that the address panel offers. Those of other countries come from the server. */
export class PlaceChoices {
  private readonly requests: { states?: Subscription; cities?: Subscription } = {};

  constructor(
    private readonly model: MemberSearchModel,
    private readonly places: AddressService,
  ) {}

  /** After a change of the country: its first state is chosen. */
  countryChosen(): void {
    const { advancedSearchVm, filterDto } = this.model;
    this.stop();
    filterDto.CityId = filterDto.AreaId = 0;
    if (this.isAbroad) this.ask('states', this.places.listCities(filterDto.CountryId!), (states) => this.begin(states, []));
    else this.begin(advancedSearchVm.Cities ?? [], advancedSearchVm.AreasList ?? []);
  }

  /** Offers what belongs to the places that the filter asks for, without changing them. */
  offer(): void {
    this.stop();
    const { advancedSearchVm, filterDto } = this.model;
    this.model.displayedCities = advancedSearchVm.Cities ?? [];
    if (this.isAbroad)
      this.ask('states', this.places.listCities(filterDto.CountryId!), (states) => (this.model.displayedCities = states));
    this.offerCities();
  }

  offerCities(): void {
    const { advancedSearchVm, filterDto } = this.model;
    const state = filterDto.CityId ?? 0;
    this.requests.cities?.unsubscribe();
    this.model.displayedAreasList = this.isAbroad ? [] : citiesOf(state, advancedSearchVm.AreasList ?? []);
    if (!this.isAbroad || !state) return;
    this.ask('cities', this.places.listAreas(state), (cities) => {
      this.model.displayedAreasList = cities.map(({ Key, Value }) => ({ Id: Key, Name: Value, CityId: state }));
    });
  }

  stop(): void {
    this.requests.states?.unsubscribe();
    this.requests.cities?.unsubscribe();
  }

  get defaultCountryId(): number {
    return this.model.advancedSearchVm.Countries?.find(({ IsDefault }) => IsDefault)?.Key ?? 0;
  }

  private get isAbroad(): boolean {
    const { isEnableMultiCountries, advancedSearchVm, filterDto } = this.model;
    return (
      isEnableMultiCountries &&
      !!advancedSearchVm.Countries?.length &&
      !!filterDto.CountryId &&
      filterDto.CountryId !== this.defaultCountryId
    );
  }

  private begin(states: Places, cities: SearchArea[]): void {
    this.model.displayedCities = states;
    this.model.displayedAreasList = cities;
    this.model.filterDto.CityId = states[0]?.Key ?? 0;
  }

  /** Only the answer to the newest question counts. */
  private ask(what: 'states' | 'cities', question: Observable<Places>, show: (answer: Places) => void): void {
    this.requests[what]?.unsubscribe();
    this.requests[what] = question.subscribe(show);
  }
}

/** The entry for all cities stands with those of every state. */
function citiesOf(state: number, all: SearchArea[]): SearchArea[] {
  return state ? all.filter(({ Id, CityId }) => !Id || CityId === state) : all;
}
