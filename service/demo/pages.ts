/*
 * Builds the church's start pages out of cards, for guests and for members, and sets the church's
 * public links. Top-level cards have no parent. The two page cards are stored before their
 * contents, because the cards behind them carry their Ids. Events, forms and posts are looked up
 * by name, so they must have been added to the store beforehand.
 */
import { CardType, CardVisibility, TextAlignment } from '@app/pages/cards/card-enums';
import { posts } from '../articles/records';
import { churchEvents } from '../events/records';
import { forms } from '../forms/records';
import { changeChurchInfo } from '../member/church-info';
import { PageCard, pageCards } from '../pages/records';
import { addBanner } from './banners';
import type { DemoWorld } from './demo';

const { Guest, Member, Both } = CardVisibility;

/** A start page for guests and one for members, with a page behind a card on each. */
export function addPages({ store, church }: DemoWorld): void {
  // Stores a card and returns its Id, which can serve as the parent of further cards. The given
  // parts are spread last and so win over the defaults.
  const add = (Type: CardType, Visibility: CardVisibility, parts: Partial<PageCard> = {}) => {
    const ParentPageCardId = parts.ParentPageCardId ?? null;
    // A new card goes after its siblings: the first under a parent gets 0, the next 1. Guest and
    // member cards on the top level share one count, so moving a call changes the order on the
    // page.
    const Order = store.all(pageCards).filter((card) => card.ParentPageCardId === ParentPageCardId).length;
    const common = { ChurchServiceId: church.Id, IsHidden: false, TextAlignment: TextAlignment.Left };
    return store.add(pageCards, { ...common, Type, Visibility, Order, ParentPageCardId, ...parts }).Id;
  };
  // These three lookups expect an exact match. Renaming an event, form or post where it is seeded
  // means changing the name here too.
  const eventId = (name: string) => store.find(churchEvents, (event) => event.Name === name)!.Id;
  const formId = (name: string) => store.find(forms, (form) => form.Name === name)!.Id;
  const postId = (title: string) => store.find(posts, (post) => post.Title === title)!.Id;
  // Title and words go into the markup as they are, so characters with a meaning in HTML must be
  // written as entities by the caller.
  const text = (title: string, words: string) => ({ Description: `<h2 style="font-size: 1.2em">${title}</h2><p>${words}</p>` });

  changeChurchInfo(store, church.Id, {
    WebsiteLink: 'https://example.org/',
    FacebookLink: 'https://example.org/facebook',
    YoutubeLink: 'https://example.org/youtube',
    Instagram: 'https://example.org/instagram',
    WhatsApp: 'https://example.org/whatsapp',
    LiveStreamingLink: 'https://example.org/live',
  });

  // The Id is kept for the cards that lie behind this page.
  const visit = add(CardType.Page, Guest, {
    Title: 'New here? Plan your first visit',
    AttachmentUrl: addBanner(store, 'church'),
  });
  const study = add(CardType.Page, Member, { Title: 'Read the Bible with us', AttachmentUrl: addBanner(store, 'book') });
  add(CardType.Event, Guest, { EventId: eventId('Sunday Service') });
  add(CardType.LiveStreaming, Both);
  add(CardType.UpcomingEvents, Member, { Title: '', Days: 10, Calendars: [] });
  add(CardType.Donate, Both);
  add(CardType.SocialLink, Both);

  // Spread into each card below, this puts them on the visit page, where the order starts again
  // from 0. They are all for guests, like the page itself.
  const onVisit = { ParentPageCardId: visit };
  add(CardType.Description, Guest, {
    ...onVisit,
    ...text(
      'Come as you are',
      'We meet on Sundays at 10:00. Somebody from the welcome team waits at the door, and there is coffee in the hall afterwards.',
    ),
  });
  add(CardType.Description, Guest, {
    ...onVisit,
    ...text('With children', 'Sunday School begins after the service, downstairs.'),
  });
  add(CardType.Event, Guest, { ...onVisit, EventId: eventId('Community Supper') });
  add(CardType.Blog, Guest, { ...onVisit, PostId: postId('A table for the whole street') });
  add(CardType.Form, Guest, { ...onVisit, FormId: formId('Visitor Card'), Description: 'Tell us that you are coming' });
  add(CardType.Link, Guest, { ...onVisit, Description: 'How to find us', LinkUrl: 'https://example.org/directions' });

  // The same for the study page, whose cards are all for members, as their parent is.
  const onStudy = { ParentPageCardId: study };
  add(CardType.Description, Member, {
    ...onStudy,
    ...text('This season: the Gospel of Luke', 'Two chapters a week. Read at home, and bring your questions on Wednesday.'),
  });
  add(CardType.Event, Member, { ...onStudy, EventId: eventId('Bible Study') });
  add(CardType.Blog, Member, { ...onStudy, PostId: postId('Reading Luke together') });
  add(CardType.Link, Member, { ...onStudy, Description: 'The reading plan', LinkUrl: 'https://example.org/reading-plan' });
}
