import { ChangeDetectionStrategy, Component, ViewEncapsulation } from '@angular/core';
import { TrackAnchorLinksDirective } from '../layout/track-anchor-links.directive';
import { SafePipe } from '../pipes';
import { DrawnField } from './drawn-field';

/** A block of rich text in a form. It has a shadow root, so that it looks the way it was written on every page. */
@Component({
  selector: 'pn-desc',
  imports: [SafePipe, TrackAnchorLinksDirective],
  template: `<div class="desc" dir="auto" pnTrackAnchorLinks [innerHTML]="label | safe"></div>`,
  styles: `
    .desc {
      unicode-bidi: plaintext;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }

    .desc > :first-child {
      margin-block-start: 0;
    }

    .desc > :last-child {
      margin-block-end: 0;
    }

    a {
      color: var(--primary-ink);
    }

    .desc img {
      max-width: 100%;
    }
  `,
  encapsulation: ViewEncapsulation.ShadowDom,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DescriptionFieldComponent extends DrawnField<string> {}
