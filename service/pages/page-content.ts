import { CardAudience, CardType, CardVisibility } from '@app/pages/cards/card-enums';
import type { BuilderAccountLinksVm, PageCardVm, PageContentVm } from '@app/pages/cards/card-records';
import { Refusal } from '../framework/answer';
import type { Call } from '../framework/call';
import type { Text } from '../framework/text';
import { churchInfoOf } from '../member/church-info';
import { isWaiting } from '../people/scope';
import { cardSources, SOURCE_IDS } from './card-sources';
import { upcomingOf } from './event-cards';
import { PageCard, pageCards } from './records';

const NO_PAGE: Text = { en: 'This page was not found.', ar: 'لم يتم العثور على هذه الصفحة.' };

const SEEN_BY: Record<CardAudience, CardVisibility[]> = {
  [CardAudience.Guest]: [CardVisibility.Guest, CardVisibility.Both],
  [CardAudience.Member]: [CardVisibility.Member, CardVisibility.Both],
};

const OF_EVENTS = [CardType.Event, CardType.UpcomingEvents];

/** A page as an audience sees it or, without one, with everything that the builder edits. 0 is the start page. */
export function pageContent(call: Call, pageCardId: number, audience?: CardAudience): PageContentVm {
  const page = pageCardId ? findPage(call, pageCardId, audience) : undefined;
  const Cards = cardsOn(call, page?.Id ?? null)
    .filter((card) => isSeen(call, card, audience))
    .flatMap((card) => shown(call, card, audience) ?? []);
  return { Title: page?.Title ?? '', AttachmentUrl: page?.AttachmentUrl ?? '', Cards };
}

/** A page is open to an audience only when every page card on the way to it is. */
export function findPage(call: Call, id: number, audience?: CardAudience): Readonly<PageCard> {
  const page = call.record(pageCards, id, NO_PAGE);
  if (page.Type !== CardType.Page || !isSeen(call, page, audience)) throw new Refusal(NO_PAGE);
  if (page.ParentPageCardId) findPage(call, page.ParentPageCardId, audience);
  return page;
}

/** The page, or one on the way to it, is for visitors alone. */
export function isForVisitors(call: Call, id: number): boolean {
  const page = call.store.get(pageCards, id);
  return !!page && (page.Visibility === CardVisibility.Guest || isForVisitors(call, page.ParentPageCardId ?? 0));
}

export function cardsOn(call: Call, pageCardId: number | null): Readonly<PageCard>[] {
  return call
    .records(pageCards)
    .filter((card) => card.ParentPageCardId === pageCardId)
    .sort((a, b) => a.Order - b.Order);
}

export function accountLinks({ store, churchService }: Call): BuilderAccountLinksVm {
  const { LiveStreamingLink, FacebookLink, Instagram, Telegram, SoundCloudLink, YoutubeLink, WhatsApp, WebsiteLink, Zoom } =
    churchInfoOf(store, churchService.Id);
  return {
    LiveStreamingLink,
    SocialLinkDto: { FacebookLink, Instagram, Telegram, SoundCloudLink, YoutubeLink, WhatsApp, WebsiteLink, Zoom },
  };
}

function isSeen(call: Call, { IsHidden, Visibility, Type }: Readonly<PageCard>, audience?: CardAudience): boolean {
  if (!audience) return true;
  const isWithheld = Visibility === CardVisibility.Member && waitsFor(call, Type);
  return !IsHidden && !isWithheld && SEEN_BY[audience].includes(Visibility);
}

/** Anybody can register, so what is for members alone waits for the approval. For events, a setting decides. */
function waitsFor(call: Call, type: CardType): boolean {
  return !OF_EVENTS.includes(type) && isWaiting(call);
}

/** Nothing for a card that would lead its reader nowhere. */
function shown(call: Call, card: Readonly<PageCard>, audience?: CardAudience): PageCardVm | undefined {
  const { ChurchServiceId, ...Model } = card;
  const idField = SOURCE_IDS[card.Type];
  if (idField) {
    const reader = audience && waitsFor(call, card.Type) ? CardAudience.Guest : audience;
    const record = cardSources[card.Type]?.show(call, card[idField] ?? 0, reader);
    return record || !audience ? { Model, ...record } : undefined;
  }
  switch (card.Type) {
    case CardType.SocialLink:
      return { Model: { ...Model, SocialLinkDto: accountLinks(call).SocialLinkDto } };
    case CardType.LiveStreaming: {
      const LiveStreamUrl = accountLinks(call).LiveStreamingLink;
      return LiveStreamUrl || !audience ? { Model: { ...Model, LiveStreamUrl } } : undefined;
    }
    case CardType.Donate:
      return { Model, DonationUrl: churchInfoOf(call.store, ChurchServiceId).DonationLink };
    case CardType.UpcomingEvents:
      return { Model, EventCardInstances: audience ? upcomingOf(call, card, audience) : [] };
    default:
      return { Model };
  }
}
