import { inject, Injectable } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';
import { quietly } from '../data/failures';
import { isAccepted } from '../data/json-action-result';
import { SILENT } from '../data/request-flags';
import { EventStreamService } from './event-stream.service';
import type { ChildEvent, RealtimeClient } from './realtime-client';

/** The shared tree as the service itself keeps it, for a deployment without a provider's database. */
@Injectable({ providedIn: 'root' })
export class StreamedRealtimeClient extends BaseApiService implements RealtimeClient {
  private readonly streams = inject(EventStreamService);
  private lastRequest: Promise<unknown> = Promise.resolve();

  constructor() {
    super('StreamedRealtimeClient', 'Core/Realtime');
  }

  read<Value>(path: string): Promise<Value | null> {
    return this.inTurn('Read', { Path: path });
  }

  async write(path: string, value: unknown): Promise<void> {
    await this.inTurn('Write', { Path: path, Value: value });
  }

  remove(path: string): Promise<void> {
    return this.write(path, null);
  }

  children<Value>(path: string): Observable<ChildEvent<Value>> {
    return this.streams.listen(`${this.serviceName}/Children?Path=${encodeURIComponent(path)}`);
  }

  /** Requests that run side by side could overtake each other. */
  private inTurn<Data>(method: string, body: object): Promise<Data> {
    const request = this.lastRequest.then(async () => {
      const answer = await firstValueFrom(this.postResult<Data>(method, body, SILENT).pipe(quietly()));
      if (!isAccepted(answer)) throw new Error(answer.Message);
      return answer.ResultData;
    });
    this.lastRequest = request.catch(() => undefined);
    return request;
  }
}
