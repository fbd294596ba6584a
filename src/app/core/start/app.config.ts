import { registerLocaleData } from '@angular/common';
import localeEu from '@angular/common/locales/eu';
import {
  ANIMATION_MODULE_TYPE,
  ApplicationConfig,
  ErrorHandler,
  importProvidersFrom,
  inject,
  Injector,
  provideBrowserGlobalErrorListeners,
  provideEnvironmentInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { provideRouter, RouteReuseStrategy, withInMemoryScrolling, withPreloading, withRouterConfig } from '@angular/router';
import { provideServiceWorker } from '@angular/service-worker';
import { provideToastr } from 'ngx-toastr';
import { appInjector } from '../base/app-injector';
import { provideLayers } from '../layers/provide-layers';
import { AppErrorHandler } from '../reporting/app-error-handler';
import { TagAnalyticsModule } from '../reporting/tag-analytics.module';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { provideTexts } from '../translate/translation.module';
import { rootRoutes } from './app.routes';
import { CoreModule } from './core.module';
import { PageReuseStrategy } from './page-reuse.strategy';
import { SelectivePreloadingStrategy } from './selective-preloading.strategy';
import { provideRootStore } from './store/root-store';

// Amounts in euro are written with this locale's rules.
registerLocaleData(localeEu);

export const appConfig: ApplicationConfig = {
  providers: [
    provideEnvironmentInitializer(() => appInjector.use(inject(Injector))),
    provideZoneChangeDetection({ eventCoalescing: true }),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
    provideTexts(),
    provideToastr(),
    importProvidersFrom(CoreModule),
    provideRootStore(),
    // Movement costs a phone's web view more than it gives.
    environment.isNative ? { provide: ANIMATION_MODULE_TYPE, useValue: 'NoopAnimations' } : [],
    provideLayers(),
    provideRouter(
      rootRoutes,
      withPreloading(SelectivePreloadingStrategy),
      // It only tells where a page stood.
      withInMemoryScrolling(),
      withRouterConfig({ paramsInheritanceStrategy: 'emptyOnly' }),
    ),
    { provide: RouteReuseStrategy, useExisting: PageReuseStrategy },
    importProvidersFrom(TagAnalyticsModule.init({ targetId: settings.keys.tagAnalytics })),
    provideServiceWorker('ngsw-worker.js', { enabled: environment.production && !environment.isNative }),
  ],
};
