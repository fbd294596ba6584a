import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { ScreenWidth } from '@app/core/constants/limits';
import { WINDOW } from '@app/core/settings/window';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { Globals } from '@app/core/state/globals';
import { seenOnAnotherDay } from '@app/core/utilities/seen-on-another-day';
import { LightEventComponent } from '../../lists/light-event.component';
import { MemberEventsActions, MemberEventsStore } from './member-events.store';

const MOST_IN_ONE_COLUMN = 4;

/** The occurrences that a member can see and book in the coming days. */
@Component({
  selector: 'pn-member-events',
  imports: [LightEventComponent, TranslatePipe],
  template: `@if (configuration()?.CanAccessEventsCards) {
    <h2>
      {{ 'dashboardPage.eventsWidgetTitle' | translate: { daysCount: configuration()?.UpcomingEventsDurationInDays ?? 0 } }}
    </h2>
    <div class="row">
      @for (column of cols(); track $index) {
        <pn-light-event class="col-12 col-md-6" [instances]="column" />
      }
    </div>
  }`,
  styles: `
    :host {
      display: block;
    }
    h2 {
      margin-block: 0 var(--space-3);
      font-size: var(--text-l);
    }
  `,
  host: { '(window:resize)': 'width.set(window.innerWidth)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberEventsComponent {
  private readonly state = inject(MemberEventsStore).state;
  protected readonly window = inject(WINDOW);
  protected readonly width = signal(this.window.innerWidth);
  protected readonly configuration = computed(() => this.state().eventsCardsConfiguration);
  private readonly isWide = computed(() => this.width() >= ScreenWidth.tabletView);

  protected readonly cols = computed(() => {
    const { events } = this.state();
    if (!events) return [];
    const half = Math.ceil(events.length / 2);
    return this.isWide() && events.length > MOST_IN_ONE_COLUMN ? [events.slice(0, half), events.slice(half)] : [events];
  });

  constructor() {
    const store = inject(Store);
    const isPendingApproval = inject(Globals).currentUserSettingsVm?.IsPendingApproval;
    const mayAsk = computed(() => !isPendingApproval || !!this.configuration()?.CanAccessEventsCards);
    fadeOutLoadingView();
    store.dispatch(MemberEventsActions.fetchConfiguration());
    const load = () => mayAsk() && store.dispatch(MemberEventsActions.fetchEvents());
    effect(() => mayAsk() && untracked(load));
    seenOnAnotherDay().pipe(takeUntilDestroyed()).subscribe(load);
  }
}
