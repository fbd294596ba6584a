import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export interface SessionTokens {
  accessToken: string | null;
  refreshToken: string | null;
  tokenExpiresIn: Date | null;
}

export const NO_TOKENS: SessionTokens = { accessToken: null, refreshToken: null, tokenExpiresIn: null };

/** The signed-in session as this tab holds it. The empty text says that storage hasn't been looked at yet. */
@Injectable({ providedIn: 'root' })
export class AuthTempValues implements SessionTokens {
  accessToken: string | null = '';
  refreshToken: string | null = '';
  tokenExpiresIn: Date | null = null;
  /** Goes up when whoever was signed in has left: what was asked for, or waits to be sent, concerns nobody who comes after. */
  readonly turn = new BehaviorSubject(0);
}
