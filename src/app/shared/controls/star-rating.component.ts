import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** One to five stars; 0 while none is chosen. */
@Component({
  selector: 'pn-star-rating',
  imports: [IconComponent, TranslatePipe],
  template: `
    @for (star of stars; track star) {
      <label [class.on]="star <= rate()">
        <input type="radio" class="visually-hidden" name="pn-star-rating" [checked]="star === rate()" (change)="rate.set(star)" />
        <span class="visually-hidden">{{ 'common.stars' | translate: { count: star } }}</span>
        <pn-icon [icon]="['star', star <= rate() ? 's' : 'r']" />
      </label>
    }
  `,
  styleUrl: './star-rating.component.scss',
  host: { role: 'radiogroup' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StarRatingComponent {
  readonly rate = model(0);
  protected readonly stars = [1, 2, 3, 4, 5];
}
