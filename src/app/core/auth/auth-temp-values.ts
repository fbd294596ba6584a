import { Injectable } from '@angular/core';

/** The signed-in session as this tab holds it. The empty text says that storage hasn't been looked at yet. */
@Injectable({ providedIn: 'root' })
export class AuthTempValues {
  accessToken: string | null = '';
  refreshToken: string | null = '';
  tokenExpiresIn: Date | null = null;
}
