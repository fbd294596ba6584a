import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { catchError, defer, filter, map, Observable, of, switchMap } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseApiService } from '@app/core/data/base-api.service';
import { isAccepted } from '@app/core/data/json-action-result';
import { logout } from '@app/core/state/session.actions';

/** Signing out, and the change to another church service of the same user. Not a component: the name is older than its place. */
@Injectable({ providedIn: 'root' })
export class PnMenuComponent extends BaseApiService {
  private readonly auth = inject(AuthService);
  private readonly store = inject(Store);

  constructor() {
    super('PnMenuComponent', '');
  }

  /** A token that is about to expire is renewed first, so that the server can be told. Without one the person leaves all the same. */
  logout(): void {
    defer(() => this.auth.isTokenExpiredAsync())
      .pipe(
        switchMap((isExpired) => (isExpired ? this.auth.renewTokens() : of(null))),
        catchError(() => of(null)),
      )
      .subscribe({ complete: () => this.store.dispatch(logout()) });
  }

  /** Yields the page to open there; nothing when the server refuses or can't be reached. */
  switchUserAccount(churchServiceId: string): Observable<string> {
    return this.changeByGet<string>('Account/SwitchUserAccount', { churchServiceId }).pipe(
      filter((answer) => isAccepted(answer)),
      map(({ ResultData }) => ResultData),
    );
  }
}
