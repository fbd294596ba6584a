import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { finalize } from 'rxjs';
import { FollowUpService } from '@app/follow-up';
import * as actions from './dashboard.actions';

/** Asks for the parts of the dashboard. */
export class DashboardManager {
  private readonly store = inject(Store);
  private readonly followUps = inject(FollowUpService);

  listDashboardSchedules(): void {
    this.store.dispatch(actions.fetchDashboardSchedules());
  }

  listThisMonthPendingFollowUps(): void {
    this.store.dispatch(actions.fetchDashboardFollowUp());
  }

  getWidgets(): void {
    this.store.dispatch(actions.fetchDashboardWidgets());
  }

  getEventsCardsConfigurations(): void {
    this.store.dispatch(actions.fetchEventsCardsConfiguration());
  }

  /** The list then shows how the server sees it, also after a refusal. */
  done(followUpId: number): void {
    this.followUps
      .updateIsDone(followUpId)
      .pipe(finalize(() => this.listThisMonthPendingFollowUps()))
      .subscribe();
  }
}
