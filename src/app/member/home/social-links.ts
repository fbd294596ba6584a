import { webAddress } from '@app/pages';
import type { IconReference } from '@app/shared/icon/icon-drawing';
import type { ChurchInfoDto } from '../access-settings/church-info.dto';

const SITES: [field: Exclude<keyof ChurchInfoDto, 'WelcomeName'>, label: string, icon: IconReference][] = [
  ['FacebookLink', 'FacebookLink', ['facebook-f', 'b']],
  ['YoutubeLink', 'YoutubeLink', ['youtube', 'b']],
  ['SoundCloudLink', 'SoundCloudLink', ['soundcloud', 'b']],
  ['Telegram', 'telegramLink', ['telegram', 'b']],
  ['WhatsApp', 'whatsAppLink', ['whatsapp', 'b']],
  ['Zoom', 'zoomLink', ['video', 'r']],
  ['WebsiteLink', 'WebsiteLink', 'globe-americas'],
  ['Instagram', 'instagramLink', ['instagram', 'b']],
];

/** The church's pages elsewhere; what is no web address is left out. */
export function socialLinksOf(church: ChurchInfoDto | null | undefined) {
  return SITES.flatMap(([field, label, icon]) => {
    const address = webAddress(church?.[field])?.href;
    return address ? [{ address, icon, label: `memberAccess.links.${label}` }] : [];
  });
}
