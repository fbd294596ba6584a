import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { BaseComponent } from '@app/core/base/base-component';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';

/** A link to one request, as in a notification: the list, with that person's page open over it. */
@Component({ selector: 'pn-member-details', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class MemberDetailsComponent extends BaseComponent {
  private readonly router = inject(Router);
  private readonly navigation = inject(PnNavigation);
  private readonly modals = inject(PnModalService);

  constructor() {
    super();
    inject(ActivatedRoute)
      .params.pipe(takeUntilDestroyed())
      .subscribe(({ memberId }) => void this.open(Number(memberId)));
  }

  private async open(id: number): Promise<void> {
    const { url } = this.router;
    if (!(id > 0) || decodeURIComponent(url).includes('modal:')) return;
    const list = url.replace(/\/\d+(?=\?|$)/, '');
    if (await this.navigation.navigateByUrl(list, null, true, true, true)) this.modals.openModal(this.GetMemberDashboardUrl(id));
  }
}
