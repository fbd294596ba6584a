import { settings } from '@app/core/settings/settings';
import { webAddress } from './card-addresses';
import { VideoType } from './card-enums';

export interface VideoPlayer {
  kind: 'frame' | 'file';
  address: string;
}

type VideoSite = 'youTube' | 'vimeo' | 'dailymotion';

/** The hosts of each site's pages, where such a page's address holds the video's id, and the player's path before it. */
const SITES: Record<VideoSite, { hosts: string[]; id: RegExp; playerPath: string }> = {
  youTube: {
    hosts: ['www.youtube.com', 'youtube.com', 'm.youtube.com', 'youtu.be'],
    id: /^\/(?:watch\?(?:.*&)?v=|embed\/|shorts\/|live\/)?([\w-]{11})(?![\w-])/,
    playerPath: '/embed/',
  },
  vimeo: { hosts: ['vimeo.com', 'www.vimeo.com', 'player.vimeo.com'], id: /\/(\d+)(?=[/?]|$)/, playerPath: '/video/' },
  dailymotion: {
    hosts: ['www.dailymotion.com', 'dailymotion.com'],
    id: /^\/(?:embed\/)?video\/([a-z\d]+)/i,
    playerPath: '/embed/video/',
  },
};

const SITE_OF_TYPE: Partial<Record<VideoType, VideoSite>> = { [VideoType.youTube]: 'youTube', [VideoType.vimeo]: 'vimeo' };
const BARE_ID = /^[\w-]+(?=[&?/#]|$)/;
const SOUND_CLOUD_HOSTS = ['soundcloud.com', 'www.soundcloud.com', 'm.soundcloud.com', 'on.soundcloud.com'];

const ID_PREFIXES = [
  'https://www.youtube.com/watch?v=',
  'https://youtu.be/',
  'https://vimeo.com/',
  'https://player.vimeo.com/video/',
];

/** What is left of an address that was pasted where a video's id belongs. */
export function withoutVideoPrefix(text: string): string {
  return ID_PREFIXES.reduce((rest, prefix) => rest.replace(prefix, ''), text);
}

/** A frame's address is always built from a player of ours and an id: nothing that was typed becomes one. */
export function videoPlayerOf(type: VideoType | undefined, videoId = ''): VideoPlayer | null {
  const address = webAddress(videoId);
  const chosen = type && SITE_OF_TYPE[type];
  if (!address) return chosen ? frame(chosen, BARE_ID.exec(videoId.trim())?.[0]) : null;
  const site = (Object.keys(SITES) as VideoSite[]).find((name) => SITES[name].hosts.includes(address.host));
  if (site) return frame(site, SITES[site].id.exec(address.pathname + address.search)?.[1]);
  // Starting a moment in makes phones show the first picture.
  return chosen ? null : { kind: 'file', address: new URL('#t=0.01', address).href };
}

export function isSoundCloudTrack(address: URL): boolean {
  return SOUND_CLOUD_HOSTS.includes(address.host);
}

export function soundCloudQuestion(track: URL): string {
  return `${settings.media.soundCloud}/oembed?${new URLSearchParams({ format: 'json', url: track.href })}`;
}

/** Of the markup that SoundCloud answers only the frame's address is used, and only when it is their player's. */
export function soundCloudPlayerIn(html: string): string | null {
  const player = webAddress(new DOMParser().parseFromString(html, 'text/html').querySelector('iframe')?.getAttribute('src'));
  if (player?.origin !== settings.media.soundCloudPlayer) return null;
  for (const key of ['show_teaser', 'show_playcount', 'show_reposts', 'visual']) player.searchParams.set(key, 'false');
  return player.href;
}

function frame(site: VideoSite, id: string | undefined): VideoPlayer | null {
  return id ? { kind: 'frame', address: settings.media[site] + SITES[site].playerPath + id } : null;
}
