import { inject, Injectable } from '@angular/core';
import { createEffect, ofType } from '@ngrx/effects';
import { Actions } from '@ngrx/effects';
import { catchError, concatMap, EMPTY, filter, map, of, switchMap } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { isAccepted } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { untilAnswered } from '@app/shared/requests/until-answered';
import type { DioceseChurchDto, DioceseChurches } from '../records/church';
import { ChurchesActions } from './churches.actions';

/** Changes run one after another: a newer one must not cut an older one off. */
@Injectable()
export class ChurchesEffects {
  private readonly actions$ = inject(Actions);
  private readonly account = inject(AccountService);
  private readonly globals = inject(Globals);
  private readonly hub = inject(ModalCommunication);

  readonly churchesData$ = createEffect(() =>
    this.actions$.pipe(
      ofType(ChurchesActions.fetch),
      switchMap(() => this.account.getDioceseChurchServices<DioceseChurches>().pipe(untilAnswered())),
      filter(Boolean),
      map((payload) => ChurchesActions.list({ payload })),
    ),
  );

  readonly addUpdateChurch$ = createEffect(() =>
    this.actions$.pipe(
      ofType(ChurchesActions.save),
      concatMap(({ payload: church }) =>
        this.account.addUpdateSubChurch<DioceseChurchDto>(church).pipe(
          map((answer) => {
            if (isAccepted(answer)) {
              this.globals.reloadApp(null, null, null, false);
              this.hub.announceMinistriesChanged();
            }
            return ChurchesActions.saved({ payload: answer });
          }),
          catchError(() => of(ChurchesActions.saveUnanswered())),
        ),
      ),
    ),
  );

  readonly deleteChurch$ = createEffect(() =>
    this.actions$.pipe(
      ofType(ChurchesActions.delete),
      concatMap(({ payload: id }) =>
        this.account.deletechurchService(id).pipe(
          map((answer) => {
            if (answer.Type === 'success') this.globals.reloadApp(answer.ResultData || null);
            this.hub.announceMinistriesChanged();
            return ChurchesActions.deleted({ payload: { ...answer, ResultData: id } });
          }),
          catchError(() => EMPTY),
        ),
      ),
    ),
  );
}
