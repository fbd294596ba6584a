import { ChangeDetectionStrategy, Component, DestroyRef, inject, Injector, ViewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { nextRender } from '@app/core/utilities/next-render';
import { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { MemberAccessChurchSettingsComponent } from './church-settings.component';
import { MemberAccessSettingsDto, MemberAccessSettingsVm } from './member-access-settings.records';
import { MemberAccessSettingsService } from './member-access-settings.service';

/** What an administrator decides about the member area. */
@Component({
  selector: 'pn-member-access',
  imports: [MemberAccessChurchSettingsComponent, MobileActionDirective, TranslatePipe],
  template: `
    <pn-church-settings
      [data]="model.settingsViewModel?.Model?.ChurchInfoDto"
      [isEnableNativeName]="!!model.settingsViewModel?.EnableNativeName"
      [isAccountLevel]="!!model.settingsViewModel && !model.settingsViewModel.IsSubAccountView"
    />
    <div class="d-flex justify-content-end gap-2 mt-4">
      @if (model.settingsViewModel) {
        <button type="button" class="btn btn-outline-primary" (click)="openBuilder()">
          {{ 'memberAccess.dashboardBuilderLink' | translate }}
        </button>
      }
      <button type="button" class="btn btn-primary" mobileAction mostUsed [disabled]="!model.settingsViewModel" (click)="save()">
        {{ 'common.save' | translate }}
      </button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberAccessComponent extends BaseComponent implements GuardedPage {
  readonly model = { settingsViewModel: null as MemberAccessSettingsVm | null };
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(MemberAccessSettingsService);
  private readonly navigation = inject(PnNavigation);
  private readonly injector = inject(Injector);
  private readonly changes = new UnsavedChanges(() => this.church?.getFormValue());
  @ViewChild(MemberAccessChurchSettingsComponent) private readonly church?: MemberAccessChurchSettingsComponent;

  constructor() {
    super('MemberAccessComponent');
    this.requests.load(this.service.getMemberAccess(), (settings) => {
      this.model.settingsViewModel = settings;
      // The form takes the record over while the page is drawn.
      void nextRender(this.injector).then(() => this.changes.saved());
    });
  }

  save(): void {
    if (!this.church?.isFormValid()) return;
    this.requests.save(this.service.saveMemberAccessSettings(this.settings), () => this.changes.saved());
  }

  canDeactivate(): Observable<boolean> {
    return this.changes.canDeactivate();
  }

  protected openBuilder(): void {
    void this.navigation.navigateByUrl(`${Actions.Core.MemberAccess.pageUrl}/builder`);
  }

  private get settings(): MemberAccessSettingsDto {
    return { ...this.model.settingsViewModel!.Model, ChurchInfoDto: this.church!.getFormValue() };
  }
}
