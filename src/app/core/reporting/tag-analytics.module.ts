import { inject, ModuleWithProviders, NgModule, provideAppInitializer } from '@angular/core';
import { AnalyticsConfig, TagAnalyticsService } from './tag-analytics.service';

@NgModule()
export class TagAnalyticsModule {
  static init(config: AnalyticsConfig): ModuleWithProviders<TagAnalyticsModule> {
    return {
      ngModule: TagAnalyticsModule,
      providers: [
        { provide: AnalyticsConfig, useValue: config },
        provideAppInitializer(() => inject(TagAnalyticsService).init()),
      ],
    };
  }
}
