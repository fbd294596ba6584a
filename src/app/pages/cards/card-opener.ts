import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { MemberEventService } from '@app/events';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { isOnSite, linkTarget, webAddress } from './card-addresses';
import { CardType } from './card-enums';
import type { CardValue } from './card-value';

/** Where a tap on a card leads: members stay in the member area, visitors on the public site. */
@Injectable()
export class CardOpener {
  private readonly navigation = inject(PnNavigation);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly events = inject(MemberEventService);
  private readonly route = inject(ActivatedRoute);
  private readonly document = inject(DOCUMENT);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  open(card: CardValue): void {
    const { pageUrl, publicUrl } = Actions.Blog;
    switch (card.type) {
      case CardType.Link:
        return this.openLink(card.link);
      case CardType.LiveStreaming:
        return this.openOutside(card.url);
      case CardType.Event:
        return this.openEvent(card);
      case CardType.Form:
        return this.go(`/forms/${card.formIdScrambled}`);
      case CardType.Blog:
        return this.go(`/${pageUrl}/${card.postIdScrambled}`, `/${publicUrl}/${card.postIdScrambled}`);
      case CardType.Page:
        return this.openPage(`/pages/${card.id}`);
    }
  }

  private get churchId(): string | undefined {
    return this.route.snapshot.pathFromRoot.map(({ params }) => params[QueryStrings.churchId]).find(Boolean);
  }

  /** What another church publishes isn't found among the pages of the reader's own. */
  private openPage(page: string): void {
    const published = joinAddress('/', this.churchId, 'public', page);
    const isElsewhere = this.churchId && this.churchId !== this.navigation.CurrentChurchServiceId;
    if (isElsewhere) void this.navigation.directNavigateByUrl(published);
    else this.go(page, published);
  }

  private openLink(link?: string): void {
    const address = webAddress(link);
    const site = (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)?.FullDomainName;
    if (!address || !isOnSite(address, site) || address.pathname.includes('/Giving/')) return this.openOutside(link);
    const route = address.pathname + address.search + address.hash;
    this.go(/\/events(?!\/[^/?#])/.test(route) ? '/events' : route, route);
  }

  private openOutside(link?: string): void {
    const target = linkTarget(link);
    if (webAddress(target)) this.navigation.openUrlInBrowser(target);
    else if (target) this.document.location.assign(target);
  }

  private openEvent({ scheduleIdScrambled, eventId, date }: CardValue): void {
    const open = (id?: string) => id && this.go(`/event/${id}`, `/events/${id}`);
    if (scheduleIdScrambled) open(scheduleIdScrambled);
    else if (eventId && date) {
      const stored = this.events.createScheduleBeforeBooking(eventId, date.slice(0, 10));
      this.requests.ask(stored, (occurrence) => open(occurrence?.ScrambledScheduleId));
    }
  }

  private go(signedIn: string, visitor = signedIn): void {
    void (this.auth.isLoggedIn ? this.navigation.navigateByUrl(signedIn) : this.navigation.directNavigateByUrl(visitor));
  }
}
