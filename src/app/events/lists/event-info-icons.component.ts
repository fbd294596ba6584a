import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { EventPrivacy } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '@app/shared/icon/icon.component';

const PRIVACY_ICONS: Readonly<Record<EventPrivacy, string>> = {
  [EventPrivacy.Users]: 'user-lock',
  [EventPrivacy.Members]: 'users',
  [EventPrivacy.Public]: 'globe-americas',
};

/** Who sees an event, and whether it takes registrations. */
@Component({
  selector: 'pn-event-info-icons',
  imports: [IconComponent, MatTooltip, TranslatePipe],
  template: `<span role="img" matTooltipPosition="above" [matTooltip]="privacy.text" [attr.aria-label]="privacy.text">
      <pn-icon [icon]="privacy.icon" />
    </span>
    @if (instance.IsBookingEvent) {
      @let text = 'schedulePage.booking' | translate;
      <span role="img" class="ticket" matTooltipPosition="above" [matTooltip]="text" [attr.aria-label]="text">
        <pn-icon icon="ticket-alt" />
      </span>
    }`,
  styles: `
    :host {
      display: grid;
      align-content: start;
      color: var(--text-soft);
    }
    .ticket {
      rotate: -45deg;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventInfoIconsComponent {
  @Input({ required: true }) instance!: { Privacy: EventPrivacy; IsBookingEvent?: boolean };
  private readonly translate = inject(TranslateService);

  get privacy(): { icon: string; text: string } {
    const privacy = this.instance.Privacy;
    return {
      icon: PRIVACY_ICONS[privacy],
      text: this.translate.privacyEvents.find(({ value }) => value === privacy)?.text ?? '',
    };
  }
}
