import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { environment } from '@app/core/settings/environment';
import { BrandedAppService } from '@app/core/start/branded-app.service';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { MemberAccountService, MemberDashboardService } from '@app/people';
import { MemberDataComponent } from '@app/people/member-screens';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { QRCodeDirective } from '@app/shared/qr-code/qr-code.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { CancelAccountFlowComponent } from './cancel-account-flow.component';
import { DirectorySettingsComponent } from './directory-settings.component';
import { OwnProfile } from './own-profile';
import { ShownPerson } from './shown-person';

/** The signed-in person's own record, and what they may do with their account. */
@Component({
  imports: [IconComponent, MemberDataComponent, MobileActionDirective, QRCodeDirective, SkeletonComponent, TranslatePipe],
  providers: [ShownPerson],
  templateUrl: './my-profile.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MyProfileComponent {
  protected readonly person = inject(ShownPerson);
  protected readonly profile = inject(OwnProfile);
  protected readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);
  private readonly records = inject(MemberDashboardService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  readonly model = {
    churchName: inject(TenantService).showsChurchNameOnProfile
      ? this.globals.currentUserSettingsVm?.CurrentChurchServiceName
      : '',
    isMember: this.globals.loggedInMemberAccess,
    hasDirectorySettings: inject(MemberSecurityService).isMemberFieldEnabled(MemberFields.HideFromMemberDirectory),
    isDeleteAccountBtnVisible: false,
  };

  constructor() {
    if (this.model.isMember && environment.isNative && inject(BrandedAppService).deviceInfo?.platform === 'ios') {
      this.requests.load(
        inject(MemberAccountService).canDeleteMyProfile(),
        (may) => (this.model.isDeleteAccountBtnVisible = may === true),
      );
    }
    this.requests.listen(inject(ModalCommunication).membersChangeAnnounced$, ({ action }) => {
      if (action !== ChangeAction.AddTemp) this.initData();
    });
    this.initData();
  }

  protected openDirectorySettings(): void {
    this.dialogs.openDialog(DirectorySettingsComponent, this.profile.id, 'md', '', true);
  }

  protected openCancelAccountFlowModal(): void {
    this.dialogs.openDialog(CancelAccountFlowComponent, this.person.memberModalVM, 'md', '', true);
  }

  private initData(): void {
    this.person.load(this.records.getMemberDashboard(this.profile.id), (record) => this.person.show(record));
  }
}
