import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export interface SessionTokens {
  accessToken: string | null;
  refreshToken: string | null;
  tokenExpiresIn: Date | null;
}

export const NO_TOKENS: SessionTokens = { accessToken: null, refreshToken: null, tokenExpiresIn: null };

/** The tokens of this tab's session. An empty text means that storage hasn't been read yet, null that nobody is signed in. */
@Injectable({ providedIn: 'root' })
export class AuthTempValues implements SessionTokens {
  accessToken: string | null = '';
  refreshToken: string | null = '';
  tokenExpiresIn: Date | null = null;
  /**
   * Goes up by one when the person who was signed in leaves. Their requests that still wait are then dropped, and so are answers
   * that come later, so that the next person neither sends nor sees them.
   */
  readonly turn = new BehaviorSubject(0);
}
