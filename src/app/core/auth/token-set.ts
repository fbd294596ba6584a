import type { JsonActionResult } from '../data/json-action-result';

/** What the JSON text holds in which the server hands out tokens. */
export interface TokenSet {
  access_token: string;
  refresh_token: string;
  /** Seconds from its receipt. */
  expires_in: number;
}

/** The answer to a sign-in; `Token` is the text of a `TokenSet`. */
export type LoginResult = Pick<
  JsonActionResult<{ Token: string; ChurchServiceId?: string | number } | any>,
  'Type' | 'ResultData'
> &
  Partial<JsonActionResult>;

export function parseTokenSet(text: string | null | undefined): TokenSet | null {
  try {
    const tokens = JSON.parse(text ?? '') as TokenSet | null;
    return tokens?.access_token ? tokens : null;
  } catch {
    return null;
  }
}
