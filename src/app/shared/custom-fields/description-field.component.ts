import { ChangeDetectionStrategy, Component, ViewEncapsulation } from '@angular/core';
import { TrackAnchorLinksDirective } from '../layout/track-anchor-links.directive';
import { SafePipe } from '../pipes';
import { DrawnField } from './drawn-field';

/** A block of rich text in a form. It has a shadow root, so that it looks the way it was written on every page. */
@Component({
  selector: 'pn-desc',
  imports: [SafePipe, TrackAnchorLinksDirective],
  template: `<div class="desc stored-text" dir="auto" pnTrackAnchorLinks [innerHTML]="label | safe"></div>`,
  styles: `
    @use '../../../styles/stored-text';

    .desc {
      unicode-bidi: plaintext;
      white-space: pre-wrap;
    }

    a {
      color: var(--primary-ink);
    }
  `,
  encapsulation: ViewEncapsulation.ShadowDom,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DescriptionFieldComponent extends DrawnField<string> {}
