import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { showContributionsOf } from '../show-contributions';
import { ContributionFormComponent } from './contribution-form.component';

/** Gift after gift goes into one batch. */
@Component({
  imports: [ContributionFormComponent, MobileActionDirective, TranslatePipe],
  template: `
    <contribution-form
      #form
      class="pn-card d-block"
      (afterInit)="canCloseBatch = $event.CanAddNewBatch"
      (batchUpdated)="canCloseBatch = $event.TotalEntries !== 0"
    >
      <div slot="extra" class="d-flex flex-row-reverse flex-wrap gap-2">
        <button type="submit" class="btn btn-primary px-5" mobileAction mostUsed>{{ 'common.add' | translate }}</button>
        <button
          type="button"
          class="btn btn-outline-primary"
          mobileAction
          [disabled]="!canCloseBatch"
          (click)="form.createBatch()"
        >
          {{ 'contributions.closeBatchAndNew' | translate }}
        </button>
        @if (contributions.read) {
          <button type="button" class="btn btn-link" mobileAction (click)="viewBatch(form.value.BatchId)">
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
  protected canCloseBatch = false;
  private readonly navigation = inject(PnNavigation);
  private readonly form = viewChild(ContributionFormComponent);
  private readonly changes = new UnsavedChanges(() => !!this.form()?.isBegun);

  constructor() {
    super();
    this.clearBodyContentWithoutSkeleton();
  }

  canDeactivate(): Observable<boolean> {
    const form = this.form();
    // A gift that is on its way isn't lost, and the batch that is opened next is to hold it.
    return new Observable((answer) => {
      const ask = () => this.changes.canDeactivate().subscribe(answer);
      if (form) form.series.whenSent(ask);
      else ask();
    });
  }

  protected viewBatch(batchId: number): void {
    showContributionsOf(this.navigation, 'batchId', batchId);
  }
}
