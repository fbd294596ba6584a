import type { Observable, Subscription } from 'rxjs';
import { untilAnswered } from '@app/shared/requests/until-answered';
import type { AddressService } from './address.service';
import type { Places } from './address-value';

/** An address that a person fills in by choosing. */
export interface ChosenPlaces {
  /** Another country: its states or provinces take the place of the old ones. */
  showStates(states: Places): void;
  /** Another state: its cities are offered. */
  showCities(cities: Places): void;
  /** The city belonged to another place. */
  forgetCity(): void;
  /** The lists are in place. */
  placesChanged?(): void;
}

/**
 * Fetches what can be chosen next; until it is there, nothing of the old place is offered or kept. Only the answer for the newest
 * choice counts: an older one names places elsewhere. A city that is typed while an answer is on its way stays.
 */
export class PlacePicker {
  private request?: Subscription;
  /** No state has been chosen since the country was: a city that stands there was typed for it. */
  private isNewCountry = false;

  constructor(
    private readonly places: AddressService,
    private readonly address: ChosenPlaces,
  ) {}

  countryChosen(countryId: number): void {
    this.address.showStates([]);
    this.address.showCities([]);
    this.address.forgetCity();
    this.isNewCountry = true;
    this.ask(this.places.listCities(countryId), (states) => this.address.showStates(states));
  }

  stateChosen(stateId: number): void {
    this.address.showCities([]);
    if (!this.isNewCountry) this.address.forgetCity();
    this.isNewCountry = false;
    this.ask(this.places.listAreas(stateId), (cities) => this.address.showCities(cities));
  }

  stop(): void {
    this.request?.unsubscribe();
  }

  private ask(question: Observable<Places>, show: (answer: Places) => void): void {
    this.stop();
    this.address.placesChanged?.();
    this.request = question.pipe(untilAnswered()).subscribe((answer) => {
      show(answer);
      this.address.placesChanged?.();
    });
  }
}

/** Nothing for a key that the list doesn't have. */
export function placeName(places: Places, key: unknown): string | undefined {
  return places.find(({ Key }) => Key === key)?.Value;
}
