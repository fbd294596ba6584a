import { type Observable, of, switchMap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { TranslateService } from '@app/core/translate/translate.service';

/** In place of an answer, where it shows before the request that it would be refused. */
export function refusal<Data>(textKey: string): JsonActionResult<Data> {
  const ResultData: unknown = [appInjector.get(TranslateService).instant(textKey)];
  return { Type: 'modelStateError', ResultData } as JsonActionResult<Data>;
}

/** Sends a name only if nothing has it yet. */
export function unlessTaken<Data>(
  request: Observable<JsonActionResult<Data>>,
  isTaken: Observable<boolean> = of(false),
): Observable<JsonActionResult<Data>> {
  return isTaken.pipe(switchMap((isNameTaken) => (isNameTaken ? of(refusal<Data>('calendar.nameIsExist')) : request)));
}
