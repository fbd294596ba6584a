import { Directive, inject } from '@angular/core';
import { leadTo } from '@app/core/heard/kept-focus';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WINDOW } from '@app/core/settings/window';

/** Links inside stored HTML: a page of the program or a place in the text opens here, everything else in the browser. */
@Directive({ selector: '[pnTrackAnchorLinks]', host: { '(click)': 'follow($event)' } })
export class TrackAnchorLinksDirective {
  private readonly navigation = inject(PnNavigation);
  private readonly location = new LocationUtility(inject(WINDOW));

  protected follow(event: MouseEvent): void {
    const link = (event.target as Element).closest<HTMLAnchorElement>('a[href]');
    if (!link || !this.location.isWebAddress(link.href) || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    const href = link.getAttribute('href')!;
    if (href.startsWith('#')) return goTo(event.currentTarget as Element, CSS.escape(href.slice(1)));
    const page = link.pathname + link.search + link.hash;
    // The giving page stands outside every church service.
    if (this.location.isOwnSite(link)) void this.navigation.navigateByUrl(page, null, !page.startsWith('/Giving'));
    else this.navigation.openUrlInBrowser(link.href);
  }
}

/** The browser would look for the place on the start page, which all addresses count from. */
function goTo(text: Element, name: string): void {
  const place = text.querySelector<HTMLElement>(`[id="${name}"], [name="${name}"]`);
  place?.scrollIntoView();
  leadTo(place);
}
