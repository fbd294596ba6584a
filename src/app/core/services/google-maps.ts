/// <reference types="google.maps" />
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ScriptService } from '../scripts/script.service';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import type { FoundPlace, SuggestedPlace } from './map.service';

/** The script calls it once it is complete. */
const READY = 'pnMapsReady';
const LIBRARIES = ['core', 'maps', 'marker', 'geocoding', 'places'] as const;

/** The provider of maps at which a church has a key of its own. Its script comes with the first map. */
@Injectable({ providedIn: 'root' })
export class GoogleMaps {
  private readonly globals = inject(Globals);
  private readonly scripts = inject(ScriptService);
  private readonly window = inject(WINDOW);
  private loading?: Promise<void>;
  private script?: Promise<unknown>;

  get key(): string {
    return this.globals.ApplicationSettings?.GoogleMapApiKey ?? '';
  }

  /** After a failure the next caller tries again. */
  load(): Promise<void> {
    return (this.loading ??= this.loadLibraries().catch((failure) => {
      this.loading = undefined;
      throw failure;
    }));
  }

  /** The places that an address may mean. */
  async find(address: string): Promise<FoundPlace[]> {
    await this.load();
    const { results } = await new google.maps.Geocoder().geocode({ address }).catch((failure: { code?: string }) => {
      // Nothing found is no failure of the connection.
      if (failure.code === 'ZERO_RESULTS') return { results: [] };
      throw failure;
    });
    return results.map(({ formatted_address, place_id, geometry }) => ({
      formatted_address,
      place_id,
      geometry: { location: geometry.location.toJSON() },
    }));
  }

  /** Where a suggested place lies is asked, and paid for, only when it is chosen. */
  async suggest(input: string): Promise<SuggestedPlace[]> {
    await this.load();
    const { suggestions } = await google.maps.places.AutocompleteSuggestion.fetchAutocompleteSuggestions({ input });
    return suggestions.flatMap(({ placePrediction }) => {
      if (!placePrediction) return [];
      const { placeId: place_id, text } = placePrediction;
      const locate = async () => {
        const { place } = await placePrediction.toPlace().fetchFields({ fields: ['formattedAddress', 'location'] });
        const { formattedAddress, location } = place;
        return location
          ? { place_id, formatted_address: formattedAddress ?? text.text, geometry: { location: location.toJSON() } }
          : null;
      };
      return { place_id, formatted_address: text.text, locate };
    });
  }

  private async loadLibraries(): Promise<void> {
    // It calls back only once, so when a library was lost, the script is not waited for again.
    await (this.script ??= this.loadScript().catch((failure) => {
      this.script = undefined;
      throw failure;
    }));
    await Promise.all(LIBRARIES.map((name) => google.maps.importLibrary(name)));
  }

  private async loadScript(): Promise<void> {
    const isReady = new Promise<void>((resolve) => Object.assign(this.window, { [READY]: resolve }));
    const language = this.window.document.documentElement.lang;
    const query = new URLSearchParams({ key: this.key, language, loading: 'async', callback: READY });
    await firstValueFrom(this.scripts.loadScript('googleMaps', false, `?${query}`));
    await isReady;
  }
}
