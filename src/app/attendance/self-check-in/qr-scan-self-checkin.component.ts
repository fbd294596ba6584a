import { ChangeDetectionStrategy, Component, DestroyRef, inject, Injector, Input, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MemberEventService, type OccurrenceCardVm } from '@app/events';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** Shared by all buttons: a page may list one occurrence twice. */
let isInProgress = false;

/** Starts a member's own check-in, on a click or when the page's address names the occurrence in `selfCheckIn`. */
@Component({
  selector: 'pn-qr-scan-self-checkin',
  imports: [IconComponent, TranslatePipe],
  template: `@if (auth.isLoggedIn) {
    @let label = 'events.attendance' | translate;
    <button
      type="button"
      class="btn btn-outline-primary"
      [title]="label"
      [attr.aria-label]="'common.labelled' | translate: { label, value: instance.Name }"
      (click)="press()"
    >
      <pn-icon class="flip-rtl" icon="sign-in" />
    </button>
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QrScanSelfCheckinComponent implements OnInit {
  @Input({ required: true }) instance!: OccurrenceCardVm;

  protected readonly auth = inject(AuthService);
  private readonly route = inject(ActivatedRoute);
  private readonly navigation = inject(PnNavigation);
  private readonly service = inject(MemberEventService);
  private readonly injector = inject(Injector);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.requests.listen(this.route.queryParams, ({ selfCheckIn }) => {
      if (selfCheckIn && selfCheckIn === this.instance.ScrambledScheduleId) void this.checkSelfCheckIn();
    });
  }

  protected press(): void {
    const { ScheduleId, EventId, Date: start, IsHappeningNow } = this.instance;
    if (ScheduleId && IsHappeningNow) return void this.checkSelfCheckIn();
    // A stored occurrence is asked for too: the page may have been open since before the event began.
    const request = ScheduleId
      ? this.service.getPublicEventsInstances(true).pipe(map((all) => all.find((one) => one.ScheduleId === ScheduleId) ?? {}))
      : this.service.createScheduleBeforeBooking(EventId, start.slice(0, 10));
    this.requests.ask<object | null>(request, (current) => {
      if (!current) return;
      Object.assign(this.instance, current);
      void this.checkSelfCheckIn();
    });
  }

  private async checkSelfCheckIn(): Promise<void> {
    if (isInProgress) return;
    isInProgress = true;
    try {
      const { SelfCheckInFlow } = await import('./self-check-in-flow');
      const formUrl = await this.injector.get(SelfCheckInFlow).run(this.instance);
      if (this.route.snapshot.queryParams['selfCheckIn']) await this.navigation.updateUrl({ queryParams: { selfCheckIn: null } });
      if (!formUrl) return;
      const { PnModalService } = await import('@app/shared/dialogs/pn-modal.service');
      this.injector.get(PnModalService).openModal(formUrl);
    } finally {
      isInProgress = false;
    }
  }
}
