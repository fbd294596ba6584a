import { CurrencyPipe, DatePipe } from '@angular/common';
import { inject, NgModule, provideAppInitializer } from '@angular/core';
import { provideDataLayer } from '../data/provide-data';
import { AppInitializer } from './app-initializer';

/** The services that exist once for the whole run. */
@NgModule({
  providers: [DatePipe, CurrencyPipe, provideDataLayer(), provideAppInitializer(() => inject(AppInitializer).init())],
})
export class CoreModule {
  constructor() {
    const loaded = inject(CoreModule, { optional: true, skipSelf: true });
    if (loaded) throw new Error('CoreModule is already loaded. Import it in the AppModule only');
  }
}
