import type { OccurrenceCardVm } from '@app/events';
import type { BuilderControl } from '../builder/builder-records';
import type { CardType, CardVisibility, TextAlignment, VideoType } from './card-enums';
import type { CardCalendar, PageCardDto, SocialLinkDto } from './card-records';

/** What a card's value calls each of the church's links. */
export const SOCIAL_LINKS = {
  facebook: 'FacebookLink',
  soundCloud: 'SoundCloudLink',
  youtube: 'YoutubeLink',
  whatsApp: 'WhatsApp',
  telegram: 'Telegram',
  instgram: 'Instagram',
  websiteLink: 'WebsiteLink',
  zoom: 'Zoom',
} as const satisfies Record<string, keyof SocialLinkDto>;

export type SocialLinks = Partial<Record<keyof typeof SOCIAL_LINKS, string>>;

/** What the view and the editor of a card read. */
export interface CardValue extends SocialLinks {
  type?: CardType;
  id?: number;
  hidden?: boolean;
  visibility?: CardVisibility;
  parentPageCardId?: number | null;
  textAlignment?: TextAlignment | null;
  /** The address of a stored picture, or a new one as a `data:` URL. */
  image?: string | null;
  attachmentId?: number | null;
  link?: string;
  description?: string;
  formId?: number;
  formIdScrambled?: string;
  eventId?: number;
  date?: string;
  /** Of the event or the article. */
  name?: string;
  scheduleIdScrambled?: string;
  /** Of the donation page, the live stream or the sound track. */
  url?: string;
  postId?: number;
  postIdScrambled?: string;
  videoId?: string;
  videoType?: VideoType;
  title?: string;
  days?: number;
  calendars?: CardCalendar[];
  eventCardInstances?: OccurrenceCardVm[];
}

/** A card in the builder or the viewer. */
export interface CardControl extends BuilderControl<CardValue> {
  ControlType: CardType;
  value: CardValue;
  /** In the builder: as it was last read or saved. */
  opened?: PageCardDto;
}
