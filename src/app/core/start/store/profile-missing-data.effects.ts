import { inject, Injectable } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { catchError, EMPTY, map, of, switchMap, withLatestFrom } from 'rxjs';
import { ProfileService } from '../../api/profile.service';
import { quietly } from '../../data/failures';
import { fetchProfileMissingData, selectProfileMissingData, setProfileMissingData } from '../../state/user-state';

/** Answers what the member's own profile still lacks: the server is asked once per sign-in. */
@Injectable()
export class ProfileMissingDataEffects {
  private readonly actions$ = inject(Actions);
  private readonly store = inject(Store);
  private readonly profile = inject(ProfileService);

  readonly fetch$ = createEffect(() =>
    this.actions$.pipe(
      ofType(fetchProfileMissingData),
      withLatestFrom(this.store.select(selectProfileMissingData)),
      switchMap(([, known]) =>
        known
          ? of(known)
          : this.profile.haveMissingData().pipe(
              quietly(),
              catchError(() => EMPTY),
            ),
      ),
      map((profileMissingData) => setProfileMissingData({ profileMissingData })),
    ),
  );
}
