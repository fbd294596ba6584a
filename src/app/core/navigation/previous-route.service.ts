import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { BaseUtility } from '../base/base-utility';

/** The addresses visited in this run, so that screens can offer a way back. */
@Injectable({ providedIn: 'root' })
export class PreviousRouteService extends BaseUtility {
  /** Set by a dialog that steps back in the history: whoever handles that step keeps the page as it is and clears the flag. */
  keepPageBody = false;

  private readonly router = inject(Router);
  private readonly historyUrl: string[] = [];
  private readonly tracking: string[] = [];

  constructor() {
    super();
    this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      this.remember(event.url);
      // Whoever goes back from a page that took another's place must not come to that one again.
      const { trigger, extras } = this.router.currentNavigation() ?? {};
      if (trigger === 'imperative' && extras?.replaceUrl) this.tracking.pop();
      // Nor must the browser's Back count as a way onwards: the page's own Back would lead round in a circle.
      const earlier = trigger === 'popstate' ? this.tracking.slice(0, -1).lastIndexOf(event.urlAfterRedirects) : -1;
      if (earlier >= 0) this.tracking.length = earlier;
      this.tracking.push(event.urlAfterRedirects);
    });
    inject(Location).subscribe(() => void this.historyUrl.pop());
  }

  get trackingLength(): number {
    return this.tracking.length;
  }

  get isBackEnabled(): boolean {
    return this.trackingLength > 1;
  }

  initUrlHistory(): void {
    this.remember(this.router.url === '/' ? this.location.currentUrl : this.router.url);
  }

  getPreviousUrl(): string {
    return this.historyUrl.at(-2) ?? '';
  }

  pop(): string {
    return this.historyUrl.pop() ?? '';
  }

  goBack(): void {
    if (!this.isBackEnabled) return;
    const [previous] = this.tracking.splice(-2);
    void this.router.navigateByUrl(previous);
  }

  private remember(url: string): void {
    if (this.historyUrl.at(-1) !== url) this.historyUrl.push(url);
  }
}
