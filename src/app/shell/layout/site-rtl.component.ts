import { ChangeDetectionStrategy, Component, ViewEncapsulation } from '@angular/core';

/** What a right-to-left page needs beyond the mirrored layout; in force while the component exists. */
@Component({
  selector: 'pn-site-rtl',
  template: '',
  styles: `
    @media (width >= 769px) {
      .pn-reverse-direction {
        direction: ltr;
      }
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SiteRtlComponent {}
