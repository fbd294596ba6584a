/*
 * Reads the earlier addresses that LayerHistory keeps; goBack only checks that there is one and
 * leaves the step itself to the browser's history.
 */
import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { LayerHistory } from '../layers/layer-history';

/** For screens that offer a way back. */
@Injectable({ providedIn: 'root' })
export class PreviousRouteService {
  private readonly history = inject(LayerHistory);
  private readonly location = inject(Location);

  get isBackEnabled(): boolean {
    return this.history.earlier.length > 0;
  }

  getPreviousUrl(): string {
    // Empty when nothing came before.
    return this.history.earlier.at(-1) ?? '';
  }

  goBack(): void {
    if (this.isBackEnabled) this.location.back();
  }
}
