import { type Observable, of, switchMap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { TranslateService } from '@app/core/translate/translate.service';

/** An answer as the service would give it, for a request that needn't be sent because it would surely be refused. */
export function refusal<Data>(textKey: string): JsonActionResult<Data> {
  const ResultData: unknown = [appInjector.get(TranslateService).instant(textKey)];
  return { Type: 'modelStateError', ResultData } as JsonActionResult<Data>;
}

/** Sends the request unless the name is taken; then the answer is a refusal that says so. */
export function unlessTaken<Data>(
  request: Observable<JsonActionResult<Data>>,
  isTaken: Observable<boolean> = of(false),
): Observable<JsonActionResult<Data>> {
  return isTaken.pipe(switchMap((isNameTaken) => (isNameTaken ? of(refusal<Data>('calendar.nameIsExist')) : request)));
}
