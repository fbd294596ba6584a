import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { filter, map, Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { isAccepted } from '@app/core/data/json-action-result';
import { logout } from '@app/core/state/session.actions';

/** Signing out, and the change to another church service of the same user. Not a component: the name is older than its place. */
@Injectable({ providedIn: 'root' })
export class PnMenuComponent extends BaseApiService {
  private readonly store = inject(Store);

  constructor() {
    super('PnMenuComponent', '');
  }

  logout(): void {
    this.store.dispatch(logout());
  }

  /** Yields the page to open there; nothing when the server refuses or can't be reached. */
  switchUserAccount(churchServiceId: string): Observable<string> {
    return this.changeByGet<string>('Account/SwitchUserAccount', { churchServiceId }).pipe(
      filter((answer) => isAccepted(answer)),
      map(({ ResultData }) => ResultData),
    );
  }
}
