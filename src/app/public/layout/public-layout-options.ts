import type { ParamMap } from '@angular/router';
import { QueryStrings } from '@app/core/constants/addresses';

/** What an address that another site links to or embeds asks of the frame. */
export interface PublicLayoutOptions {
  isEmbed: boolean;
  /** The header with the church's logo and name. */
  logo: boolean;
  /** The background as a CSS colour. */
  bg: string | null;
  color: string | null;
}

/** A key without a value switches on, as with an HTML attribute. */
const isOn = (query: ParamMap, key: string) => query.has(key) && query.get(key) !== 'false';

export function publicLayoutOptions(query: ParamMap): PublicLayoutOptions {
  return {
    isEmbed: isOn(query, QueryStrings.isEmbed),
    logo: !query.has(QueryStrings.logo) || isOn(query, QueryStrings.logo),
    bg: query.get(QueryStrings.backGround),
    color: query.get(QueryStrings.color),
  };
}
