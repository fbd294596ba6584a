import type { JsonActionResult } from '../data/json-action-result';

/** The tokens as the service sends them, inside a JSON text. */
export interface TokenSet {
  access_token: string;
  refresh_token: string;
  /** In seconds from the moment when the tokens are received. */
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
