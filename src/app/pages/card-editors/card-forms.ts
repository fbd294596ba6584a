import type { Observable } from 'rxjs';
import { Regex } from '@app/core/constants/regex';
import { CardType } from '../cards/card-enums';
import type { CardChoice } from '../cards/card-records';
import { CardValue, SOCIAL_LINKS, SocialLinks } from '../cards/card-value';
import type { DashboardBuilderService } from '../cards/dashboard-builder.service';
import { SOCIAL_SITES } from '../cards/social-sites';

interface AddressField {
  kind: 'address';
  name: 'link' | 'url' | keyof SocialLinks;
  label: string;
  pattern: RegExp;
  required?: boolean;
}

export interface ChoiceField {
  kind: 'choice';
  name: 'eventId' | 'formId' | 'postId';
  label: string;
  /** Says why a record may be missing among the choices. */
  hint?: string;
  load(service: DashboardBuilderService): Observable<CardChoice[] | null>;
  /** What the preview shows of the chosen record until the server has sent the card. */
  copy(choice: CardChoice): CardValue;
}

type CardField =
  | AddressField
  | ChoiceField
  | { kind: 'text'; name: 'description' | 'title'; label: string }
  | { kind: 'image' | 'richText' | 'video' | 'days' | 'calendars' | 'pageContent' };

/** What the editor of a kind of card shows above the Visible switch and the audience, which all have. */
export interface CardForm {
  fields: CardField[];
  hasAlignment?: boolean;
  /** Its links are those of the member area's settings. */
  hasSharedLinks?: boolean;
}

/** A web address whose scheme may be left out. */
export const LOOSE_ADDRESS = /^\s*(https?:\/\/|[\w-]+(\.[\w-]+)+(?=[/?#]|\s*$))\S*\s*$/i;

const description: CardField = { kind: 'text', name: 'description', label: 'common.description' };
const title: CardField = { kind: 'text', name: 'title', label: 'blogPage.title' };
const url = (label: string): CardField => ({ kind: 'address', name: 'url', label, pattern: LOOSE_ADDRESS, required: true });
const address = (name: AddressField['name'], label: string): CardField => ({
  kind: 'address',
  name,
  label,
  pattern: Regex.urlRegex,
});

const socialLinks = Object.keys(SOCIAL_LINKS).flatMap((key) =>
  SOCIAL_SITES.filter(({ name }) => name === key).map(({ name, label }) => address(name, label)),
);

const article: ChoiceField = {
  kind: 'choice',
  name: 'postId',
  label: 'blogPage.blog',
  load: (service) => service.getAllowedPosts(),
  copy: ({ Value, Description }) => ({ name: Value, image: Description }),
};

const event: ChoiceField = {
  kind: 'choice',
  name: 'eventId',
  label: 'schedulePage.eventModalTitle',
  hint: 'dashboardBuilder.eventsToChoose',
  load: (service) => service.getAllowedEvents(),
  copy: ({ Value, Description }) => ({ name: Value, image: Description, date: '' }),
};

const form: ChoiceField = {
  kind: 'choice',
  name: 'formId',
  label: 'common.form',
  load: (service) => service.getAllowedForms(),
  copy: ({ Value, Description }) => ({ description: Value, image: Description }),
};

export const CARD_FORMS: Partial<Record<number, CardForm>> = {
  [CardType.Donate]: { fields: [] },
  [CardType.Description]: { fields: [{ kind: 'richText' }] },
  [CardType.Audio]: { fields: [url('common.link'), description], hasAlignment: true },
  [CardType.LiveStreaming]: { fields: [url('memberAccess.links.LiveStreamingLink')], hasSharedLinks: true },
  [CardType.SocialLink]: { fields: socialLinks, hasSharedLinks: true },
  [CardType.Link]: { fields: [{ kind: 'image' }, description, address('link', 'common.link')], hasAlignment: true },
  [CardType.Video]: { fields: [{ kind: 'video' }, description], hasAlignment: true },
  [CardType.Blog]: { fields: [article], hasAlignment: true },
  [CardType.Event]: { fields: [event] },
  [CardType.Form]: { fields: [form, description], hasAlignment: true },
  [CardType.UpcomingEvents]: { fields: [title, { kind: 'days' }, { kind: 'calendars' }], hasAlignment: true },
  [CardType.Page]: { fields: [{ kind: 'image' }, title, { kind: 'pageContent' }], hasAlignment: true },
};
