import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';

/** Nothing is at the address. */
@Component({
  selector: 'pn-http-error-404',
  imports: [IconComponent, TranslatePipe],
  template: `
    <div class="d-flex flex-column align-items-center gap-2 p-5 text-center">
      <pn-icon class="fs-1 text-yellow" icon="exclamation-triangle" />
      <h1>{{ 'common.oops' | translate }}</h1>
      <p>{{ 'common.pageNotFound' | translate }}</p>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HttpError404Component {}
