import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, DOCUMENT, inject, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { Paths } from '@app/core/constants/fields';
import { CalendarView } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { Globals } from '@app/core/state/globals';
import { applyLayoutColor } from '@app/core/utilities/theme-color';
import { SrcDirective } from '@app/shared/images/src.directive';
import { LoadFailureComponent } from '@app/shared/requests/load-failure.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { PublicCalendarVm } from '../records/calendar-item';
import { knownView } from './calendar-ranges';
import { PublicCalendarService } from './public-calendar.service';
import { SchedulerComponent } from './scheduler.component';

/** The calendar for visitors, on a page of its own or in another site's frame, and for members inside the app. */
@Component({
  selector: 'scheduler-control',
  imports: [LoadFailureComponent, NgTemplateOutlet, SrcDirective, SchedulerComponent, TranslatePipe],
  templateUrl: './public-calendar.component.html',
  styles: `
    main {
      padding: var(--space-3);
    }

    main.embedded {
      padding: var(--space-1);
    }

    h1 {
      flex: 1;
      margin: 0;
      font-size: var(--text-xxl);
    }

    img {
      width: min(120px, 20vw);
      aspect-ratio: 1;
      border-radius: var(--corner-full);
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PublicCalendarComponent extends BaseComponent implements OnInit {
  protected readonly model = {
    isEmbed: false,
    insideApp: false,
    defaultView: CalendarView.Agenda,
    readActionUrl: '',
    publicCalendarVm: null as PublicCalendarVm | null,
    isGone: false,
    checked: [] as number[],
  };
  protected readonly defaultLogo = Paths.ChurchDefaultPhoto;
  protected readonly globals = inject(Globals);
  protected readonly navigation = inject(PnNavigation);
  private readonly document = inject(DOCUMENT);
  private readonly route = inject(ActivatedRoute);
  private readonly service = inject(PublicCalendarService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private listing?: Subscription;

  ngOnInit(): void {
    fadeOutLoadingView();
    this.requests.listen(this.route.paramMap, (params) => this.open(params.get('id')));
  }

  /** Inside the app the address names no church: it is the one that the member is in. */
  private open(id: string | null): void {
    const { model } = this;
    const query = this.route.snapshot.queryParamMap;
    const churchId = id ?? String(this.navigation.CurrentChurchServiceId);
    model.insideApp = id === null;
    model.isEmbed = query.get('isEmbed') === 'true';
    model.defaultView = knownView(query.get('defaultView')) ?? CalendarView.Agenda;
    const whose = new URLSearchParams({ isPublicPage: String(!model.insideApp), pnId: churchId });
    model.readActionUrl = `${Actions.Core.PublicCalendar.publicEventsUrl}?${whose}`;
    model.publicCalendarVm = null;
    model.isGone = false;
    applyLayoutColor(this.document, query.get('color'), model.isEmbed);
    if (model.insideApp) this.clearBodyContentWithoutSkeleton();
    this.listing?.unsubscribe();
    this.listing = this.requests.load(this.service.listCalendars(churchId), (church) => {
      model.publicCalendarVm = church;
      model.isGone = !church;
      model.checked = church?.CalendarsList?.map(({ Id }) => Id) ?? [];
    });
  }
}
