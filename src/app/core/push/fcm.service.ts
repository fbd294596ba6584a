import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';
import { quietly } from '../data/failures';
import type { JsonActionResult } from '../data/json-action-result';
import { SILENT } from '../data/request-flags';
import { Globals } from '../state/globals';

/** Tells the service where this device's push messages go. */
@Injectable({ providedIn: 'root' })
export class FcmService extends BaseApiService {
  constructor() {
    const globals = inject(Globals);
    super('FcmService', () => (globals.memberAccess ? 'Member/Notification' : 'Core/Notification'));
  }

  subscribeToTopic(subscription: { Token: string; TopicList: string[] }): Observable<JsonActionResult> {
    return this.postResult('SubscribeToTopic', subscription, { isUnasked: true }).pipe(quietly());
  }

  subscribeToDefaultTopics(Token: string): Observable<JsonActionResult> {
    return this.postResult('SubscribeToDefaultTopics', { Token }, { ...SILENT, isUnasked: true }).pipe(quietly());
  }

  unsubscribe(token: string | null): Observable<JsonActionResult> {
    return this.postResult('Unsubscribe', { token }, SILENT);
  }
}
