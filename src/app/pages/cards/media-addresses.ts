import { settings } from '@app/core/settings/settings';
import { webAddress } from './card-addresses';
import { VideoType } from './card-enums';

export interface VideoPlayer {
  kind: 'frame' | 'file';
  address: string;
}

type VideoSite = 'youTube' | 'vimeo' | 'dailymotion';

/**
 * The hosts of each site's pages, where such a page's address holds the video's id, and the player's path before it.
 * What else the player must be told is `kept`: the playlist, or the key of a video that isn't listed.
 */
const SITES: Record<VideoSite, { hosts: string[]; id: RegExp; playerPath: string; kept?: { key: string; value: RegExp } }> = {
  youTube: {
    hosts: ['www.youtube.com', 'youtube.com', 'm.youtube.com', 'youtu.be'],
    id: /^\/(?:watch\?(?:.*&)?v=|embed\/|shorts\/|live\/)?([\w-]{11})(?![\w-])/,
    playerPath: '/embed/',
    kept: { key: 'list', value: /[?&]list=([\w-]+)/ },
  },
  vimeo: {
    hosts: ['vimeo.com', 'www.vimeo.com', 'player.vimeo.com'],
    id: /\/(\d+)(?=[/?]|$)/,
    playerPath: '/video/',
    kept: { key: 'h', value: /(?:[?&]h=|\d\/)([\da-z]+)/i },
  },
  dailymotion: {
    hosts: ['www.dailymotion.com', 'dailymotion.com'],
    id: /^\/(?:embed\/)?video\/([a-z\d]+)/i,
    playerPath: '/embed/video/',
  },
};

const SITE_OF_TYPE: Partial<Record<VideoType, VideoSite>> = { [VideoType.youTube]: 'youTube', [VideoType.vimeo]: 'vimeo' };
/** What the player takes in place of a video's id. */
const WHOLE_PLAYLIST = 'videoseries';
const BARE_ID = /^[\w-]+(?=[&?/#]|$)/;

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
  if (!address) return chosen ? frame(chosen, videoId, BARE_ID.exec(videoId.trim())?.[0]) : null;
  const site = (Object.keys(SITES) as VideoSite[]).find((name) => SITES[name].hosts.includes(address.host));
  const path = address.pathname + address.search;
  if (site) return frame(site, path, SITES[site].id.exec(path)?.[1]);
  // Starting a moment in makes phones show the first picture.
  return chosen ? null : { kind: 'file', address: new URL('#t=0.01', address).href };
}

export function isSoundCloudTrack(address: URL): boolean {
  return `.${address.host}`.endsWith('.soundcloud.com');
}

/** The player's own address, as embed codes have it, names the track in its query. */
export function soundCloudQuestion(track: URL): string {
  return `${settings.media.soundCloud}/oembed?${new URLSearchParams({ format: 'json', url: track.searchParams.get('url') ?? track.href })}`;
}

/** Of the markup that SoundCloud answers only the frame's address is used, and only when it is their player's. */
export function soundCloudPlayerIn(html: string): string | null {
  const player = webAddress(new DOMParser().parseFromString(html, 'text/html').querySelector('iframe')?.getAttribute('src'));
  if (player?.origin !== settings.media.soundCloudPlayer) return null;
  for (const key of ['show_teaser', 'show_playcount', 'show_reposts', 'visual']) player.searchParams.set(key, 'false');
  return player.href;
}

function frame(site: VideoSite, written: string, video: string | undefined): VideoPlayer | null {
  const { kept, playerPath } = SITES[site];
  const value = kept?.value.exec(written)?.[1];
  const id = video ?? (site === 'youTube' && value ? WHOLE_PLAYLIST : undefined);
  const query = value ? `?${kept!.key}=${value}` : '';
  return id ? { kind: 'frame', address: settings.media[site] + playerPath + id + query } : null;
}
