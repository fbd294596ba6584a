import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';

@Component({
  selector: 'pn-not-available-post',
  imports: [IconComponent, TranslatePipe],
  template: `<pn-icon icon="ban" />{{ 'blogPage.noLongerAvailable' | translate }}`,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-3);
      padding-block: var(--space-5);
      color: var(--text-soft);
      font-size: var(--text-l);
      text-align: center;
    }
    pn-icon {
      font-size: 3rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotAvailablePostComponent {}
