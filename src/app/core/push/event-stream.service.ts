import { inject, Injectable, NgZone } from '@angular/core';
import { firstValueFrom, Observable, repeat, retry, timer } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { AuthTempValues } from '../auth/auth-temp-values';
import { ChurchServicePath } from '../data/interceptors/church-service-path';
import { environment } from '../settings/environment';
import { joinAddress } from '../utilities/join-address';

const FIRST_WAIT = 500;
const LONGEST_WAIT = 30_000;

/** Listens to a method of the service that answers server-sent events. `EventSource` can't send the token, `fetch` can. */
@Injectable({ providedIn: 'root' })
export class EventStreamService {
  private readonly auth = inject(AuthService);
  private readonly tokens = inject(AuthTempValues);
  private readonly paths = inject(ChurchServicePath);
  private readonly zone = inject(NgZone);

  /** Connects again whenever the stream ends or breaks, for as long as somebody listens. */
  listen<Event>(method: string): Observable<Event> {
    return new Observable<Event>((listener) => {
      const connection = new AbortController();
      this.read(method, connection.signal, (event) => this.zone.run(() => listener.next(event as Event))).then(
        () => listener.complete(),
        (failure) => listener.error(failure),
      );
      return () => connection.abort();
    }).pipe(
      retry({ delay: (_, attempt) => timer(Math.min(FIRST_WAIT * 2 ** attempt, LONGEST_WAIT)), resetOnSuccess: true }),
      repeat({ delay: FIRST_WAIT }),
    );
  }

  private async read(method: string, signal: AbortSignal, heard: (event: unknown) => void): Promise<void> {
    if (this.tokens.tokenExpiresIn && this.auth.isTokenExpired()) await firstValueFrom(this.auth.renewTokens());
    const response = await fetch(this.paths.addServiceIdToUrl(joinAddress(environment.serverUrl, method)), {
      headers: { Authorization: `Bearer ${this.tokens.accessToken}`, 'ngsw-bypass': 'true' },
      cache: 'no-store',
      signal,
    });
    if (response.headers.get('token-expired') === 'true') await firstValueFrom(this.auth.renewTokens());
    if (!response.headers.get('Content-Type')?.startsWith('text/event-stream')) throw new Error('The stream was refused.');
    const reader = response.body!.pipeThrough(new TextDecoderStream()).getReader();
    let unfinished = '';
    for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
      const lines = (unfinished + piece.value).split('\n');
      unfinished = lines.pop()!;
      for (const line of lines) if (line.startsWith('data:')) heard(JSON.parse(line.slice('data:'.length)));
    }
  }
}
