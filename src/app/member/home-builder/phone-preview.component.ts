import { ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { interval, map } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import { CardAudience } from '@app/pages';
import { GuestComponent } from '@app/public/screens';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { PnTimePipe } from '@app/shared/pipes';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { HomeComponent } from '../home/home.component';

/** The clock shows minutes. */
const CLOCK_STEP = 10_000;

/** A phone that shows a start page as the server gives it to a guest or a member. */
@Component({
  selector: 'pn-phone-preview',
  imports: [GuestComponent, HomeComponent, IconComponent, PnTimePipe, SegmentComponent, SrcDirective, TranslatePipe],
  template: `
    <ng-content />
    <pn-segment [data]="segments" [active]="audience" (change)="audience = $event" />
    <div class="simulator">
      <div class="status" dir="ltr" aria-hidden="true">
        <bdi>{{ time() | pnTime }}</bdi>
        <pn-icon [icon]="['signal', 's']" /><pn-icon [icon]="['wifi', 's']" /><pn-icon [icon]="['battery-full', 's']" />
      </div>
      <section class="screen" tabindex="0" [attr.aria-label]="'dashboardBuilder.previewMode' | translate">
        <div inert>
          @if (audience === guest) {
            <div class="church">
              <img churchPhoto alt="" [pnSrc]="user?.Menu?.CurrentServicePhotoPath" />
              <h3>{{ user?.CurrentChurchServiceName }}</h3>
            </div>
            <app-guest [showLoading]="false" />
          } @else {
            <pn-home [dynamicView]="true" [showLoading]="false" />
          }
        </div>
      </section>
    </div>
  `,
  styleUrl: './phone-preview.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PhonePreviewComponent {
  @ViewChild(GuestComponent) private readonly guestPage?: GuestComponent;
  @ViewChild(HomeComponent) private readonly memberPage?: HomeComponent;

  protected readonly user = inject(Globals).currentUserSettingsVm;
  protected readonly time = toSignal(interval(CLOCK_STEP).pipe(map(() => new Date())), { initialValue: new Date() });
  protected readonly guest = CardAudience.Guest;
  protected readonly segments = [
    { value: CardAudience.Guest, title: 'dashboardBuilder.toggleGuest' },
    { value: CardAudience.Member, title: 'dashboardBuilder.toggleMember' },
  ];
  protected audience = CardAudience.Guest;

  refresh(): void {
    this.guestPage?.getGuestCards();
    this.memberPage?.initDynamicPage();
  }
}
