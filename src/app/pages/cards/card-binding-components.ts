import type { Type } from '@angular/core';
import { AudioCardComponent } from './audio-card.component';
import { CardType } from './card-enums';
import type { CardViewBase } from './card-view-base';
import { DescriptionCardComponent } from './description-card.component';
import { DonateCardComponent } from './donate-card.component';
import { LiveStreamingCardComponent } from './live-streaming-card.component';
import { PictureCardComponent } from './picture-card.component';
import { SocialMediaCardComponent } from './social-media-card.component';
import { UpcomingEventsCardComponent } from './upcoming-events-card.component';
import { VideoCardComponent } from './video-card.component';

/** The view of each kind of card. A builder of cards provides it as `bindingComponents`. */
export const cardBindingComponents: Partial<Record<CardType, Type<CardViewBase>>> = {
  [CardType.SocialLink]: SocialMediaCardComponent,
  [CardType.LiveStreaming]: LiveStreamingCardComponent,
  [CardType.Donate]: DonateCardComponent,
  [CardType.Event]: PictureCardComponent,
  [CardType.Form]: PictureCardComponent,
  [CardType.Link]: PictureCardComponent,
  [CardType.Blog]: PictureCardComponent,
  [CardType.Page]: PictureCardComponent,
  [CardType.Video]: VideoCardComponent,
  [CardType.Description]: DescriptionCardComponent,
  [CardType.Audio]: AudioCardComponent,
  [CardType.UpcomingEvents]: UpcomingEventsCardComponent,
};
