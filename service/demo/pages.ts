import { CardType, CardVisibility, TextAlignment } from '@app/pages/cards/card-enums';
import { churchEvents } from '../events/records';
import { changeChurchInfo } from '../member/church-info';
import { PageCard, pageCards } from '../pages/records';
import type { DemoWorld } from './demo';

const { Guest, Member, Both } = CardVisibility;

/** Banners drawn in place of photos. */
const PICTURES = {
  church: `<path fill="#fbe9d0" d="M0 0h800v250H0z"/><circle cx="610" cy="120" r="62" fill="#f6c777"/><path fill="#9cc2b0" d="M0 175q170-70 380-15t420-20v110H0z"/><path fill="#5f9c8c" d="M0 215q250-60 480-15t320-10v60H0z"/><path fill="#fffaf1" d="M215 205V98h50v42h125v65z"/><path fill="#b5533c" d="m206 100 34-52 34 52zm59 12h112l24 32H265z"/><path stroke="#5b4636" stroke-width="4" d="M240 50V22m-10 10h20"/><path fill="#5b4636" d="M229 205v-26a11 11 0 0 1 22 0v26zm61-20v-18a7 7 0 0 1 14 0v18zm30 0v-18a7 7 0 0 1 14 0v18zm30 0v-18a7 7 0 0 1 14 0v18z"/><path fill="#3f7a6c" d="m120 215 26-80 26 80zm330-8 20-62 20 62z"/>`,
  book: `<path fill="#dfe7f3" d="M0 0h800v250H0z"/><circle cx="400" cy="150" r="130" fill="#f4ecd6"/><path fill="#8a6a4f" d="M0 205h800v45H0z"/><path fill="#4d5f8a" d="M240 92h320v120H240z"/><path fill="#fffaf1" d="M252 80q80-24 148 8 68-32 148-8v118q-80-22-148 8-68-30-148-8z"/><path fill="none" stroke="#c9c0ae" stroke-width="4" d="M400 88v118M275 105q55-12 105 6m-105 20q55-12 105 6m-105 20q55-12 105 6m40-52q50-18 105-6m-105 32q50-18 105-6m-105 32q50-18 105-6"/>`,
};

/** A start page for guests and one for members, with a page behind a card on each. */
export function addPages({ store, church }: DemoWorld): void {
  const picture = (name: keyof typeof PICTURES) => {
    const path = `/api/files/demo/${name}-banner.svg`;
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="250" viewBox="0 0 800 250">${PICTURES[name]}</svg>`;
    store.addFile(path, { name: `${name}.svg`, type: 'image/svg+xml', bytes: new TextEncoder().encode(svg) });
    return path;
  };
  const add = (Type: CardType, Visibility: CardVisibility, parts: Partial<PageCard> = {}) => {
    const ParentPageCardId = parts.ParentPageCardId ?? null;
    const Order = store.all(pageCards).filter((card) => card.ParentPageCardId === ParentPageCardId).length;
    const common = { ChurchServiceId: church.Id, IsHidden: false, TextAlignment: TextAlignment.Left };
    return store.add(pageCards, { ...common, Type, Visibility, Order, ParentPageCardId, ...parts }).Id;
  };
  const eventId = (name: string) => store.find(churchEvents, (event) => event.Name === name)!.Id;
  const text = (title: string, words: string) => ({ Description: `<h2 style="font-size: 1.2em">${title}</h2><p>${words}</p>` });

  changeChurchInfo(store, church.Id, {
    WebsiteLink: 'https://example.org/',
    FacebookLink: 'https://example.org/facebook',
    YoutubeLink: 'https://example.org/youtube',
    Instagram: 'https://example.org/instagram',
    WhatsApp: 'https://example.org/whatsapp',
    LiveStreamingLink: 'https://example.org/live',
    DonationLink: 'https://example.org/give',
  });

  const visit = add(CardType.Page, Guest, { Title: 'New here? Plan your first visit', AttachmentUrl: picture('church') });
  const study = add(CardType.Page, Member, { Title: 'Read the Bible with us', AttachmentUrl: picture('book') });
  add(CardType.Event, Guest, { EventId: eventId('Sunday Service') });
  add(CardType.LiveStreaming, Both);
  add(CardType.UpcomingEvents, Member, { Title: '', Days: 10, Calendars: [] });
  add(CardType.Donate, Both);
  add(CardType.SocialLink, Both);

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
  add(CardType.Link, Guest, { ...onVisit, Description: 'How to find us', LinkUrl: 'https://example.org/directions' });

  const onStudy = { ParentPageCardId: study };
  add(CardType.Description, Member, {
    ...onStudy,
    ...text('This season: the Gospel of Luke', 'Two chapters a week. Read at home, and bring your questions on Wednesday.'),
  });
  add(CardType.Event, Member, { ...onStudy, EventId: eventId('Bible Study') });
  add(CardType.Link, Member, { ...onStudy, Description: 'The reading plan', LinkUrl: 'https://example.org/reading-plan' });
}
