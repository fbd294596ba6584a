import { inject, Injectable, InjectionToken } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { configApp } from '../settings/config-app';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { reportedPath } from './reported-path';

export interface AnalyticsConfig {
  targetId: string;
}
export const AnalyticsConfig = new InjectionToken<AnalyticsConfig>('AnalyticsConfig');

/** Counts page views. */
@Injectable({ providedIn: 'root' })
export class TagAnalyticsService {
  private readonly router = inject(Router);
  private readonly window = inject<Window & { dataLayer?: unknown[] }>(WINDOW);
  private readonly config = inject(AnalyticsConfig);

  init(): void {
    const isWanted = environment.isNative ? environment.production : configApp().isProduction;
    if (!isWanted || !this.config.targetId || !settings.tagAnalyticsUrl) return;
    this.addLoader();
    this.tag('js', new Date());
    this.tag('config', this.config.targetId, { send_page_view: false });
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      // The query stays here: it may hold a token or a person's address.
      .subscribe(({ urlAfterRedirects }) => this.tag('event', 'page_view', { page_path: reportedPath(urlAfterRedirects) }));
  }

  private addLoader(): void {
    const script = this.window.document.createElement('script');
    script.async = true;
    script.src = `${settings.tagAnalyticsUrl}?id=${encodeURIComponent(this.config.targetId)}`;
    this.window.document.head.append(script);
  }

  private tag(...entry: unknown[]): void {
    (this.window.dataLayer ??= []).push(argumentsOf(...entry));
  }
}

/** The analytics script takes only entries that are argument lists. */
function argumentsOf(..._entry: unknown[]): IArguments {
  // eslint-disable-next-line prefer-rest-params
  return arguments;
}
