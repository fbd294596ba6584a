import type { PaletteItem } from '../builder/builder-records';
import { CardType, TextAlignment, VideoType } from './card-enums';
import type { CardValue } from './card-value';

const left = { textAlignment: TextAlignment.Left };

function card(type: CardType, alias: string, icon: string, value: CardValue = {}): PaletteItem<CardValue> {
  return { ControlType: type, alias, icon, value: { type, ...value } };
}

export const staticCardControls: readonly PaletteItem<CardValue>[] = [
  card(CardType.Link, 'linkedCard', 'link', left),
  card(CardType.Video, 'videoCard.name', 'play-circle', { ...left, videoType: VideoType.youTube }),
  card(CardType.Audio, 'audioCard', 'music', left),
  card(CardType.Form, 'formCard', 'list-alt', left),
  card(CardType.Event, 'eventCard', 'calendar'),
  card(CardType.UpcomingEvents, 'upcomingEventsCard', 'calendar-alt', { ...left, calendars: [], days: 10 }),
  card(CardType.Blog, 'articleCard', 'newspaper', left),
  { ...card(CardType.Donate, 'donateCard', 'hand-holding-heart'), isForOneUse: true },
  { ...card(CardType.SocialLink, 'socialMediaCard', 'share-alt'), isForOneUse: true },
  { ...card(CardType.LiveStreaming, 'liveStreamingCard', 'video'), isForOneUse: true },
  card(CardType.Description, 'descriptionCard', 'paragraph'),
  card(CardType.Page, 'pageCard.title', 'file-alt', left),
];
