import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { NativeSmsService, SendEmailDirective } from '@app/communication';
import { Actions } from '@app/core/constants/actions';
import { KeyValue } from '@app/core/data/key-value';
import { BulkOperationType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { SocialSharingService } from '@app/core/scripts/social-sharing.service';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { type AddressModel, emptyMemberVm } from '@app/people';
import { MemberAddressComponent, MemberFieldValidatorsService, MemberFormService } from '@app/people/screens';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { textToPerson } from '@app/shared/dialogs/message-channels';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { FormModel } from '@app/shared/forms/form-model';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ElectionService } from '../election.service';
import type { ElectionMemberDataVm } from '../records/election';

type Nominee = ElectionMemberDataVm<AddressModel>;

/** How the staff reach a nominee without leaving the election. */
@Component({
  imports: [
    IconComponent,
    LabelValuePairComponent,
    MemberAddressComponent,
    ModalTemplateComponent,
    SendEmailDirective,
    SrcDirective,
    TranslatePipe,
  ],
  providers: [FormModel, MemberFieldValidatorsService, MemberFormService],
  templateUrl: './election-member-details.component.html',
  styleUrl: './election-member-details.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionMemberDetailsComponent {
  protected memberVm: Nominee | null = null;
  protected memberDataVm = emptyMemberVm();
  protected readonly form = inject(MemberFormService);
  protected readonly isInsideEgypt = !!inject(Globals).currentUserSettingsVm?.IsInsideEgypt;
  protected readonly isNative = environment.isNative;
  protected readonly listMembersActionsServiceUrl = Actions.Core.Member.listMemberUrl;
  protected readonly rights = inject(PermissionService).holders.members;
  protected readonly sharing = inject(SocialSharingService);

  private readonly dialogs = inject(DialogService);
  private readonly phoneTexts = inject(NativeSmsService);

  constructor() {
    this.form.initForm(true, false);
    const request = inject(ElectionService).getElectionMemberData(inject<number>(MAT_DIALOG_DATA));
    new ScreenRequests(inject(DestroyRef)).load(request, (member) => member && this.show(member));
  }

  protected sendSms({ Id, Mobile }: Nominee): void {
    if (!this.rights.sms) return void this.phoneTexts.send(Mobile, '');
    void this.dialogs.openSmsDialog(textToPerson(Id));
  }

  protected emailFilter({ Id }: Nominee): object {
    return {
      SelectAll: false,
      SelectedOrExcludedIds: [Id],
      OperationType: BulkOperationType.CommunicateByEmail,
      ExtraInfo: null,
    };
  }

  /** Lists of one entry each give the address block its names without a request. */
  private show(member: Nominee): void {
    const { Model: place, CountryName, CityName } = member.Address;
    const data = emptyMemberVm();
    Object.assign(data.Model.Address, { CountryName, Model: { ...place, AreaName: place.AreaId ? place.AreaName : '' } });
    data.Countries = [new KeyValue(place.CountryId ?? 0, CountryName)];
    data.Cities = [new KeyValue(place.CityId ?? 0, CityName)];
    data.Areas = [new KeyValue(place.AreaId ?? 0, place.AreaName)];
    this.form.setMemberFormData(data.Model);
    this.memberDataVm = data;
    this.memberVm = member;
  }
}
