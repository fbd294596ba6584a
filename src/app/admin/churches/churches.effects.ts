import { inject, Injectable } from '@angular/core';
import { createEffect, ofType } from '@ngrx/effects';
import { Actions } from '@ngrx/effects';
import { catchError, concatMap, EMPTY, filter, map, type Observable, of, switchMap } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { withOwnChanges } from '@app/core/base/own-changes';
import { isAccepted } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { untilAnswered } from '@app/shared/requests/until-answered';
import {
  type ChurchEditVm,
  type DioceseChurchDto,
  type DioceseChurches,
  PLACE_FIELDS,
  type SubChurchDto,
} from '../records/church';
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
      concatMap(({ payload: church, opened }) =>
        this.merged(opened, church).pipe(
          switchMap((sent) => this.account.addUpdateSubChurch<DioceseChurchDto>(sent)),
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

  /** The church as it is stored now, with what was changed in its form. */
  private merged(opened: SubChurchDto, church: SubChurchDto): Observable<SubChurchDto> {
    if (!church.ScrambledChurchId) return of(church);
    return this.account
      .editChurch<ChurchEditVm | null>(church.ScrambledChurchId)
      .pipe(map((stored) => withOwnChanges(opened, church, stored?.Model ?? church, [], [PLACE_FIELDS])));
  }
}
