import type { IconReference } from '@app/shared/icon/icon-drawing';
import type { SocialLinks } from './card-value';

function site(name: keyof SocialLinks, label: string, icon: IconReference, color: string) {
  return { name, label: `memberAccess.links.${label}`, icon, color };
}

/** In the order of a card's buttons, each in its owner's colour. */
export const SOCIAL_SITES = [
  site('whatsApp', 'whatsAppLink', ['whatsapp', 'b'], '#1da851'),
  site('youtube', 'YoutubeLink', ['youtube', 'b'], '#ff0000'),
  site('facebook', 'FacebookLink', ['facebook-square', 'b'], '#0866ff'),
  site('instgram', 'instagramLink', ['instagram', 'b'], '#e1306c'),
  site('websiteLink', 'WebsiteLink', 'globe-americas', 'var(--primary-ink)'),
  site('soundCloud', 'SoundCloudLink', ['soundcloud', 'b'], '#ff5500'),
  site('telegram', 'telegramLink', ['telegram', 'b'], '#229ed9'),
  site('zoom', 'zoomLink', ['video', 's'], '#0b5cff'),
];
