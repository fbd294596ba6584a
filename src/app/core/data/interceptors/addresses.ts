import { environment } from '../../settings/environment';

export const isApiAddress = (url: string) => url.startsWith(environment.serverUrl);

/** The API, or a file that came with the page. */
export const isOwnAddress = (url: string) =>
  isApiAddress(url) || !/^(https?:)?\/\//.test(url) || url.startsWith(`${location.origin}/`);
