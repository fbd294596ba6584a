/*
 * Shows a translated notice, one of two texts, if the current user's settings say approval is
 * pending. The text goes in as HTML, so markup in a translation takes effect.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';

/** Tells a member whose account isn't approved yet what they have to wait for. */
@Component({
  selector: 'pn-pending-approval-alert',
  imports: [TranslatePipe],
  template: `
    @if (isPendingApproval) {
      <div
        role="alert"
        class="pn-notice bad {{ cssClasses }}"
        [innerHTML]="
          (displayDisabledBookingMsg ? 'membersPage.disabledBookingMsg' : 'membersPage.pendingApprovalMsg') | translate
        "
      ></div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PendingApprovalAlertComponent {
  @Input() cssClasses = '';
  /**
   * The bare attribute without a value counts as true.
   */
  @Input({ transform: booleanAttribute }) displayDisabledBookingMsg = false;
  /**
   * Read once at creation; missing user settings give false, and no notice.
   */
  readonly isPendingApproval = !!inject(Globals).currentUserSettingsVm?.IsPendingApproval;
}
