import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { ProfileService } from '@app/core/api/profile.service';
import { MemberFields } from '@app/core/constants/fields';
import type { KeyValue } from '@app/core/data/key-value';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import type { ChangeHomeChurchRequest } from '../records/home-church';
import { MemberService } from '../records/member.service';

export interface HomeChurchOf {
  memberId: number;
  hasFamilyMembers: boolean;
}

export interface ChangedHomeChurch {
  churchId: number;
  churchName: string;
}

/** Moves a person to another church of the diocese, with the family if wanted. */
@Component({
  imports: [
    DisableButtonFormSubmitDirective,
    IconComponent,
    MatFormFieldModule,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    SelectComponent,
    SlideToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './change-home-church-dialog.component.html',
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChangeHomeChurchDialogComponent {
  protected readonly change = inject<FormModel<ChangeHomeChurchRequest>>(FormModel);
  private readonly person = inject<HomeChurchOf>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<unknown, ChangedHomeChurch>>(MatDialogRef);
  private readonly members = inject(MemberService);
  private readonly profile = inject(ProfileService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly hub = inject(ModalCommunication);
  protected readonly model = this.initModel(inject(Globals).memberAccess, inject(MemberSecurityService));

  constructor() {
    const { memberId } = this.person;
    this.change.createForm({
      NewChurchId: null,
      MemberId: memberId,
      Reason: '',
      IncludeFamilyMembers: this.model.canIncludeFamilyMembers,
    });
    for (const name of ['NewChurchId', 'MemberId', 'Reason']) this.change.updateValidators(name, Validators.requiredValidators);
    this.requests.load(this.members.getMemberAvailableHomeChurches(memberId), (list) => (this.model.churches = list ?? []));
  }

  protected save(): void {
    if (!this.change.isValid) return;
    const request = this.change.value;
    const service = this.model.isMemberAccess ? this.profile : this.members;
    this.requests.save(service.changeMemberHomeChurch(request), () => this.changed(request.NewChurchId!));
  }

  private changed(churchId: number): void {
    const churchName = this.model.churches.find(({ Key }) => Key === churchId)?.Value ?? '';
    this.hub.announceMemberHomeChurchChanged();
    this.dialog.close({ churchId, churchName });
  }

  private initModel(isMemberAccess: boolean, rights: MemberSecurityService) {
    return {
      churches: [] as KeyValue<number, string>[],
      isMemberAccess,
      titleKey: isMemberAccess ? 'manageMemberFields.changeMyChurch' : 'manageMemberFields.changeHomeChurch',
      canIncludeFamilyMembers: this.person.hasFamilyMembers && rights.canManageField(MemberFields.FamilyMember),
    };
  }
}
