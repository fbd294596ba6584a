import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';

/** The page isn't for this person. */
@Component({
  selector: 'pn-not-authorized',
  imports: [IconComponent, TranslatePipe],
  template: `
    <div class="d-flex flex-column align-items-center gap-2 p-5 text-center">
      <pn-icon class="fs-1 text-yellow" icon="exclamation-triangle" />
      <h1>{{ 'common.notAuthorized' | translate }}</h1>
      <p>{{ 'common.notAuthorizedHint' | translate }}</p>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotAuthorizedComponent {}
