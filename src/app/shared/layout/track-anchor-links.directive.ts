import { Directive, inject } from '@angular/core';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WINDOW } from '@app/core/settings/window';

/** Links inside stored HTML: a page of the program opens in place, everything else in the browser. */
@Directive({ selector: '[pnTrackAnchorLinks]', host: { '(click)': 'follow($event)' } })
export class TrackAnchorLinksDirective {
  private readonly navigation = inject(PnNavigation);
  private readonly location = new LocationUtility(inject(WINDOW));

  protected follow(event: MouseEvent): void {
    const link = (event.target as Element).closest<HTMLAnchorElement>('a[href]');
    if (!link || !this.location.isWebAddress(link.href) || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    const page = link.pathname + link.search + link.hash;
    // The giving page stands outside every church service.
    if (this.location.isOwnSite(link)) void this.navigation.navigateByUrl(page, null, !page.startsWith('/Giving'));
    else this.navigation.openUrlInBrowser(link.href);
  }
}
