import { inject, Injectable } from '@angular/core';
import { ActionsSubject } from '@ngrx/store';
import { filter } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import { logoutCompleted } from '@app/core/state/session.actions';
import { GridDataSource } from '../table/table-records';

/**
 * The first page of every endless list that was open, so that it shows at once when opened again.
 * What one person saw, or saw in another church service, is never shown to the next.
 */
@Injectable({ providedIn: 'root' })
export class VirtualScrollCacheService {
  private readonly globals = inject(Globals);
  private readonly pages = new Map<string, GridDataSource>();
  private owner = '';

  constructor() {
    inject(ActionsSubject)
      .pipe(filter((action) => action.type === logoutCompleted.type))
      .subscribe(() => this.pages.clear());
  }

  getCacheByKey(key: string): GridDataSource | undefined {
    return this.ownPages.get(key);
  }

  updateCache(key: string, page: GridDataSource): void {
    this.ownPages.set(key, page);
  }

  removeCache(key: string): void {
    this.ownPages.delete(key);
  }

  private get ownPages(): Map<string, GridDataSource> {
    const settings = this.globals.currentUserSettingsVm;
    const owner = `${settings?.CurrentLoggedInUserId}/${settings?.CurrentChurchServiceId}`;
    if (owner !== this.owner) this.pages.clear();
    this.owner = owner;
    return this.pages;
  }
}
