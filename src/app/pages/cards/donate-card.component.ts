import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { DonationComponent } from '../donation/donation.component';
import { CardComponent } from './card.component';
import { CardViewBase } from './card-view-base';

/** The keyboard has the button; a pointer may tap anywhere. */
@Component({
  selector: 'pn-donate-card',
  imports: [CardComponent, DonationComponent, IconComponent],
  template: `
    <pn-card (click)="button.donate()">
      <div media class="strip">
        <pn-icon class="backdrop" [icon]="['heart', 's']" />
        <pn-donation #button [link]="value.url" [canDonate]="true" />
      </div>
    </pn-card>
  `,
  styleUrl: './cards.scss',
  styles: `
    div.strip {
      justify-content: end;
      background: var(--warn-tint);
      color: var(--warn);
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DonateCardComponent extends CardViewBase {}
