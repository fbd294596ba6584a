import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CardComponent } from './card.component';
import { CardOpener } from './card-opener';
import { CardViewBase } from './card-view-base';

@Component({
  selector: 'pn-live-streaming-card',
  imports: [CardComponent, IconComponent],
  template: `
    <pn-card linked (click)="opener.open(value)">
      <div media class="strip">
        <pn-icon class="backdrop" [icon]="['video', 's']" />
        <div class="label">
          <b>{{ words[0] }}</b> <span>{{ words.slice(1).join(' ') }}</span>
        </div>
      </div>
    </pn-card>
  `,
  styleUrl: './cards.scss',
  styles: `
    .strip {
      background: linear-gradient(120deg, var(--text-soft), var(--text));
      color: var(--surface);
    }

    .label {
      position: relative;
      display: grid;
      /* Beside the camera, however long the words are. */
      margin-inline-start: 4rem;
      border-radius: var(--corner-s);
      background: var(--surface);
      overflow: hidden;
      text-align: center;

      > * {
        padding-inline: var(--space-3);
      }
    }

    b {
      color: var(--bad);
      font-size: var(--text-xl);
      text-transform: uppercase;
    }

    span {
      background: var(--bad);
    }
  `,
  providers: [CardOpener],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LiveStreamingCardComponent extends CardViewBase {
  protected readonly opener = inject(CardOpener);
  protected readonly words: string[] = inject(TranslateService).instant('memberAccess.liveStream').split(' ');
}
