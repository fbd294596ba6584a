import { objectDeepCopy } from '@app/core/base/values';
import { CardType, CardVisibility } from './card-enums';
import type { PageCardDto, PageCardVm, SocialLinkDto } from './card-records';
import { CardControl, CardValue, SOCIAL_LINKS, SocialLinks } from './card-value';

/** Pairs a field of the value with the field of a record that it comes from. */
type Names<From> = Partial<Record<keyof CardValue, keyof From>>;

interface CardMapping {
  /** Read from the card and saved with it. */
  stored?: Names<PageCardDto>;
  /** Worked out by the server and never sent back. */
  shown?: Names<PageCardVm>;
  hasOwnImage?: boolean;
}

const MAPPINGS: Partial<Record<CardType, CardMapping>> = {
  [CardType.Link]: { stored: { link: 'LinkUrl', description: 'Description' }, hasOwnImage: true },
  [CardType.Form]: {
    stored: { formId: 'FormId', description: 'Description' },
    shown: { image: 'ImageUrl', formIdScrambled: 'FormIdScrambled' },
  },
  [CardType.Event]: {
    stored: { eventId: 'EventId' },
    shown: { image: 'ImageUrl', date: 'Date', name: 'EventName', scheduleIdScrambled: 'ScheduleIdScrambled' },
  },
  [CardType.Donate]: { shown: { url: 'DonationUrl' } },
  [CardType.LiveStreaming]: { stored: { url: 'LiveStreamUrl' } },
  [CardType.SocialLink]: {},
  [CardType.Blog]: {
    stored: { postId: 'PostId' },
    shown: { image: 'ImageUrl', name: 'PostTitle', postIdScrambled: 'PostIdScrambled' },
  },
  [CardType.Video]: { stored: { description: 'Description', videoId: 'VideoId', videoType: 'VideoType' } },
  [CardType.Audio]: { stored: { description: 'Description', url: 'URL' } },
  [CardType.Page]: { stored: { title: 'Title' }, hasOwnImage: true },
  [CardType.Description]: { stored: { description: 'Description' } },
  [CardType.UpcomingEvents]: {
    stored: { calendars: 'Calendars', days: 'Days', title: 'Title' },
    shown: { eventCardInstances: 'EventCardInstances' },
  },
};

const VISIBILITY_ICONS: Partial<Record<CardVisibility, string>> = {
  [CardVisibility.Both]: 'users-class',
  [CardVisibility.Guest]: 'id-card-alt',
  [CardVisibility.Member]: 'user',
};

export function getCardVisibilityIcon(visibility?: CardVisibility): string {
  return (visibility && VISIBILITY_ICONS[visibility]) ?? 'eye-slash';
}

/** A page's cards in their order. */
export function cardControlsOf(cards: readonly PageCardVm[]): CardControl[] {
  return [...cards].sort((a, b) => a.Model.Order - b.Model.Order).map(mapPageCardToControl);
}

/** The same for the builder, which has to tell later what was changed in it. */
export function editedCardsOf(cards: readonly PageCardVm[]): CardControl[] {
  return cardControlsOf(cards).map((card) => ({ ...card, opened: mapControlToPageCard(card) }));
}

export function mapPageCardToControl(card: PageCardVm): CardControl {
  const { Type, Id, Order, Visibility, IsHidden, ParentPageCardId } = card.Model;
  return {
    ControlType: Type,
    alias: '',
    id: Id,
    uniqueId: Id,
    order: Order,
    // Views change what they show, and the store's records are frozen.
    value: objectDeepCopy(valueOf(card)),
    isDeleted: false,
    headerIcon: getCardVisibilityIcon(Visibility),
    isHidden: IsHidden,
    ParentPageCardId,
  };
}

export function mapControlToPageCard({ ControlType: Type, id, order, ParentPageCardId, value }: CardControl): PageCardDto {
  const { stored, hasOwnImage } = MAPPINGS[Type] ?? {};
  return {
    Type,
    Id: id ?? 0,
    IsHidden: value.hidden ?? false,
    Order: order ?? 0,
    Visibility: value.visibility ?? CardVisibility.None,
    ParentPageCardId,
    TextAlignment: value.textAlignment,
    ...write(value, stored),
    ...(hasOwnImage && imageOf(value)),
    ...(Type === CardType.SocialLink && { SocialLinkDto: write<SocialLinkDto>(value, SOCIAL_LINKS) }),
  };
}

export function socialLinksOf(links: SocialLinkDto | null | undefined): SocialLinks {
  return read(links ?? {}, SOCIAL_LINKS);
}

function valueOf(card: PageCardVm): CardValue {
  const { Model } = card;
  const mapping = MAPPINGS[Model.Type];
  if (!mapping) return {};
  return {
    type: Model.Type,
    id: Model.Id,
    hidden: Model.IsHidden,
    visibility: Model.Visibility,
    parentPageCardId: Model.ParentPageCardId,
    textAlignment: Model.TextAlignment,
    ...read(Model, mapping.stored),
    ...read(card, mapping.shown),
    ...(mapping.hasOwnImage && { image: Model.AttachmentUrl, attachmentId: Model.AttachmentId }),
    ...(Model.Type === CardType.SocialLink && socialLinksOf(Model.SocialLinkDto)),
  };
}

function imageOf({ image, attachmentId }: CardValue): Partial<PageCardDto> {
  return !image || image.startsWith('data:')
    ? { PhotoFile: image, AttachmentUrl: null, AttachmentId: null }
    : { PhotoFile: null, AttachmentUrl: image, AttachmentId: attachmentId };
}

function read<From>(record: From, names: Names<From> = {}): CardValue {
  return Object.fromEntries(Object.entries(names).map(([own, theirs]) => [own, record[theirs]]));
}

function write<To>(value: CardValue, names: Names<To> = {}): Partial<To> {
  return Object.fromEntries(Object.entries(names).map(([own, theirs]) => [theirs, value[own as keyof CardValue]])) as Partial<To>;
}
