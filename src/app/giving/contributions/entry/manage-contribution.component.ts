import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ContributionFormComponent } from './contribution-form.component';

/** One saved gift, to look at or to change. */
@Component({
  imports: [ContributionFormComponent, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'contributions.contributions' | translate }}</ng-container>
    <contribution-form
      #form
      content
      [contributionId]="contributionId"
      [(viewMode)]="viewMode"
      (addOrUpdateContribution)="saved()"
    >
      <!-- Enter in a field saves. -->
      <button slot="extra" type="submit" hidden></button>
    </contribution-form>
    <ng-container ngProjectAs="[actions]">
      @if (form.isLoaded) {
        <button type="button" class="btn btn-outline-primary" (click)="closeDialog()">{{ 'common.cancel' | translate }}</button>
        @if (!viewMode) {
          <button
            type="button"
            class="btn btn-primary"
            mobileAction="save"
            [disabled]="form.requests.isSaving"
            (click)="form.submitForm()"
          >
            {{ 'common.save' | translate }}
          </button>
        } @else if (rights.edit) {
          <button type="button" class="btn btn-primary" mobileAction="i-edit" (click)="form.editForm()">
            {{ 'common.Edit' | translate }}
          </button>
        }
      }
    </ng-container>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageContributionComponent {
  protected contributionId = 0;
  protected viewMode = false;
  protected readonly rights = inject(PermissionService).holders.contributions;
  private readonly hub = inject(ModalCommunication);

  setUrl(url: string): void {
    this.contributionId = Number(url.split('/').at(-1)) || 0;
    this.viewMode = url.includes('view');
  }

  closeDialog(): void {}

  protected saved(): void {
    this.hub.announceContributionsChanged();
    this.closeDialog();
  }
}
