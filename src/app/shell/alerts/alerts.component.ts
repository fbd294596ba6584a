import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { PendingInvitation } from '@app/core/api/pending-invitation';
import { UserStatus } from '@app/core/constants/security';
import { quietly } from '@app/core/data/failures';
import { Globals } from '@app/core/state/globals';
import { escapeHtml, escapeValues } from '@app/core/translate/escape-values';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** The end of the dashboard's address, whatever stands before it. */
const DASHBOARD = '/dashboard';

/** What stands between the user and a full account, and invitations that wait for an answer, above the staff's dashboard. */
@Component({
  selector: 'pn-alerts',
  imports: [TranslatePipe],
  templateUrl: './alerts.component.html',
  styleUrl: './alerts.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AlertsComponent {
  /** The phone's menu is open in place of the page. */
  @Input() showMenu = false;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly globals = inject(Globals);
  private readonly account = inject(AccountService);
  readonly model = this.initModel();
  protected readonly statuses = UserStatus;
  private hasLookedForInvitation = false;

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => event instanceof NavigationEnd && this.followPage(event.urlAfterRedirects));
  }

  /** The address may be confirmed while the page is open. */
  protected get isEmailVerfied(): boolean {
    return !!this.globals.currentUserSettingsVm?.IsUserEmailConfirmed;
  }

  initModel() {
    return {
      isDashboardPage: false,
      showPendingMessage: false,
      /** Becomes part of a text with markup. */
      userEmail: escapeHtml(this.globals.currentUserSettingsVm?.UserEmail ?? ''),
      disableResendEmailVerification: false,
      pendingInvitation: null as PendingInvitation | null,
    };
  }

  /** Once for each visit: the notice goes away at once, and comes back when nothing was sent. */
  resendEmailVerification(): void {
    if (this.model.disableResendEmailVerification) return;
    this.model.disableResendEmailVerification = true;
    const send = this.account.resendEmailVerification();
    this.requests.save(send, undefined, { notSaved: () => (this.model.disableResendEmailVerification = false) });
  }

  /** The menu then lists the church service that was joined, and the next invitation shows. */
  acceptRejectInvitation({ InvitedChurchServiceId }: PendingInvitation, Status: number): void {
    this.account
      .acceptRejectInvitation({ ChurchServiceId: InvitedChurchServiceId, Status })
      .pipe(filter(Boolean))
      .subscribe(() => {
        this.model.pendingInvitation = null;
        this.globals.reloadApp();
        this.lookForInvitation();
      });
  }

  protected namesOf({ InviterName, InvitedChurchServiceName }: PendingInvitation) {
    return escapeValues({ inviterName: InviterName, service: InvitedChurchServiceName });
  }

  private lookForInvitation(): void {
    this.hasLookedForInvitation = true;
    this.account
      .getCurrentUserPendingInvitation()
      .pipe(quietly())
      .subscribe((invitation) => (this.model.pendingInvitation = invitation?.InvitedChurchServiceId ? invitation : null));
  }

  private followPage(url: string): void {
    this.model.isDashboardPage = url.toLowerCase().indexOf(DASHBOARD) > 0;
    if (!this.model.isDashboardPage) return;
    this.model.showPendingMessage = !!this.globals.currentUserSettingsVm?.IsChurchServicePendingApproval;
    if (!this.hasLookedForInvitation) this.lookForInvitation();
  }
}
