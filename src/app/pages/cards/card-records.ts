import type { OccurrenceCardVm } from '@app/events';
import type { CardType, CardVisibility, TextAlignment, VideoType } from './card-enums';

/** The church's links; one that it doesn't have is empty. */
export interface SocialLinkDto {
  FacebookLink?: string;
  Instagram?: string;
  Telegram?: string;
  SoundCloudLink?: string;
  YoutubeLink?: string;
  WhatsApp?: string;
  WebsiteLink?: string;
  Zoom?: string;
}

/** A calendar's id in `Key`. */
export interface CardCalendar {
  Key: number;
  Value: string;
}

/** A card as the server stores it. Beyond the first seven fields it has only those of its type. */
export interface PageCardDto {
  Type: CardType;
  /** 0 for a card that is not saved yet. */
  Id: number;
  IsHidden: boolean;
  Order: number;
  Visibility: CardVisibility;
  /** The page card whose content this is; none on the start pages. */
  ParentPageCardId?: number | null;
  TextAlignment?: TextAlignment | null;
  /** A new picture as a `data:` URL. */
  PhotoFile?: string | null;
  AttachmentUrl?: string | null;
  AttachmentId?: number | null;
  LinkUrl?: string;
  /** HTML for a description card, plain text for the others. */
  Description?: string;
  FormId?: number;
  EventId?: number;
  LiveStreamUrl?: string;
  SocialLinkDto?: SocialLinkDto | null;
  PostId?: number;
  VideoId?: string;
  VideoType?: VideoType;
  /** Of a sound track. */
  URL?: string;
  Title?: string;
  /** Empty for all calendars. */
  Calendars?: CardCalendar[];
  Days?: number;
}

/** A card with what the server works out for showing it. */
export interface PageCardVm {
  Model: PageCardDto;
  /** The picture of the card's form, event or article. */
  ImageUrl?: string;
  FormIdScrambled?: string;
  /** Of the event's next occurrence. */
  Date?: string;
  EventName?: string;
  /** Empty while that occurrence is only a date of the repeat rule. */
  ScheduleIdScrambled?: string;
  DonationUrl?: string;
  PostTitle?: string;
  PostIdScrambled?: string;
  EventCardInstances?: OccurrenceCardVm[];
}

/** One page of cards, in no fixed order. */
export interface PageContentVm {
  Title: string;
  AttachmentUrl: string;
  Cards: PageCardVm[] | null;
  /** These two come to the builder only. */
  IsDioceseAccount?: boolean;
  IsSubAccountView?: boolean;
}

export interface OrderCardsDto {
  PageCardId?: number | null;
  OrderedCards: { CardId: number; Order: number }[];
}

export interface BuilderAccountLinksVm {
  LiveStreamingLink: string;
  SocialLinkDto: SocialLinkDto;
}

/** An event, form or article that a card may show: its id, its name and the address of its picture. */
export interface CardChoice {
  Key: number;
  Value: string;
  Description: string;
}

export interface MemberDashboardCardsVm {
  DashboardCards: PageContentVm;
}
