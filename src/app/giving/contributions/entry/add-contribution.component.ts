import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { showContributionsOf } from '../show-contributions';
import { ContributionFormComponent } from './contribution-form.component';

/** Gift after gift goes into one batch. */
@Component({
  imports: [ContributionFormComponent, MobileActionDirective, TranslatePipe],
  template: `
    <contribution-form #form class="pn-card d-block">
      <div slot="extra" class="d-flex flex-row-reverse flex-wrap gap-2">
        <button type="submit" class="btn btn-primary px-5" mobileAction mostUsed>{{ 'common.add' | translate }}</button>
        <button
          type="button"
          class="btn btn-outline-primary"
          mobileAction
          [disabled]="!form.canCloseBatch"
          (click)="form.createBatch()"
        >
          {{ 'contributions.closeBatchAndNew' | translate }}
        </button>
        @if (contributions.read) {
          <button type="button" class="btn btn-link" mobileAction (click)="viewBatch(form.batch.id)">
            {{ 'contributions.viewBatch' | translate }}
          </button>
        }
      </div>
    </contribution-form>
  `,
  styles: `
    contribution-form {
      max-width: 60rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddContributionComponent extends BaseComponent {
  protected readonly contributions = inject(PermissionService).holders.contributions;
  private readonly navigation = inject(PnNavigation);
  private readonly form = viewChild.required(ContributionFormComponent);

  constructor() {
    super();
    this.clearBodyContentWithoutSkeleton();
  }

  canDeactivate(): Observable<boolean> {
    const form = this.form();
    return form.entries().mayLeave(() => form.isBegun);
  }

  protected viewBatch(batchId: number): void {
    showContributionsOf(this.navigation, 'batchId', batchId);
  }
}
