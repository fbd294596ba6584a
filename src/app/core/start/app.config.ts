import { ApplicationConfig, provideZoneChangeDetection } from '@angular/core';
import { provideRouter, withPreloading, withRouterConfig } from '@angular/router';
import { provideDataLayer } from '../data/provide-data';
import { provideTexts } from '../translate/translation.module';
import { SelectivePreloadingStrategy } from './selective-preloading.strategy';

export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true }),
    provideDataLayer(),
    provideTexts(),
    provideRouter([], withPreloading(SelectivePreloadingStrategy), withRouterConfig({ paramsInheritanceStrategy: 'emptyOnly' })),
  ],
};
