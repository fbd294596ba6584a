import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NativeSmsService } from '@app/communication';
import { Actions } from '@app/core/constants/actions';
import { MemberFields } from '@app/core/constants/fields';
import { KeyValue } from '@app/core/data/key-value';
import { NativeApi } from '@app/core/native/native-api';
import { PermissionService } from '@app/core/permissions/permission.service';
import { SocialSharingService } from '@app/core/scripts/social-sharing.service';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { FollowUpType, SmartFollowUpDialogService } from '@app/follow-up';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { channelOf, mayWriteBy, textToPerson } from '@app/shared/dialogs/message-channels';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { IconReference } from '@app/shared/icon/icon-drawing';
import type { MemberModel } from '../records/member-model';
import { ProfileForm } from './profile-form';

/** A way to reach the person: a link that the device follows, or something that the program does. */
interface ContactAction {
  icon: IconReference;
  label: string;
  isShown: boolean;
  href?: string;
  run?: () => void;
}

/** The name of the person shown, and the buttons that reach them. */
@Component({
  selector: 'pn-profile-header',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './profile-header.component.html',
  styleUrl: './profile-header.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfileHeaderComponent {
  protected readonly form = inject(ProfileForm);
  private readonly globals = inject(Globals);
  private readonly permissions = inject(PermissionService).holders;
  private readonly dialogs = inject(DialogService);
  private readonly followUps = inject(SmartFollowUpDialogService);
  private readonly sharing = inject(SocialSharingService);
  private readonly native = inject(NativeApi, { optional: true });
  private readonly phoneTexts = inject(NativeSmsService);
  private listed?: { member: MemberModel; isUser: boolean; actions: ContactAction[] };

  protected get member(): MemberModel {
    return this.form.data.Model;
  }

  protected get isNameShown(): boolean {
    return this.form.model.isCurrentUserProfile || this.form.model.isMemberDirectory;
  }

  /** The id by which the church's other systems know the member. */
  protected get isIdShown(): boolean {
    const { isMemberAccess, isMemberDirectory } = this.form.model;
    return !!this.globals.currentUserSettingsVm?.IsSeparateDbTenantAccess && isMemberAccess && !isMemberDirectory;
  }

  protected get actions(): ContactAction[] {
    const { member } = this;
    // The account may be removed while the record stays.
    const { IsUser: isUser } = member;
    if (this.listed?.member !== member || this.listed.isUser !== isUser)
      this.listed = { member, isUser, actions: this.actionsFor(member).filter((action) => action.isShown) };
    return this.listed.actions;
  }

  private actionsFor(member: MemberModel): ContactAction[] {
    const { isMemberDirectory, isMemberAccess, isCurrentUserProfile } = this.form.model;
    if (isMemberDirectory) return this.directoryActions(member);
    if (isMemberAccess) return [];
    const { members } = this.permissions;
    const hasMobile = !!member.Mobile && !isCurrentUserProfile;
    const number = member.InternatinalNumber;
    const wrote = () => this.setSmartFollowUp(member);
    return [
      this.call(member),
      {
        icon: 'phone-office',
        label: 'member.callHome',
        isShown: !!member.Telephone && this.form.isFieldShown(MemberFields.Telephone),
        href: `tel:${member.Telephone}`,
      },
      {
        icon: ['comment-alt', 'r'],
        label: 'member.textMember',
        isShown: mayWriteBy(channelOf('sms'), members) && hasMobile,
        run: () => this.openSms(member),
      },
      {
        icon: 'bell',
        label: 'member.notifyMember',
        isShown: members.notification && member.IsUser,
        run: () => this.sendNotificationModal(member),
      },
      {
        icon: ['whatsapp', 'b'],
        label: 'member.whatsapp',
        isShown: !!number,
        href: `whatsapp://send?text=&phone=${number}`,
        run: wrote,
      },
      { icon: ['viber', 'b'], label: 'member.viber', isShown: !!number, href: `viber://chat?number=${number}`, run: wrote },
      { icon: 'envelope', label: 'member.emailMember', isShown: members.email && !!member.Email, run: () => this.sendEmail() },
      { icon: ['qrcode', 'r'], label: 'member.qrCode', isShown: true, run: () => this.showQrCode(member) },
      {
        icon: 'share-alt',
        label: 'member.shareContact',
        isShown: !!member.Mobile && environment.isNative,
        run: () => this.shareContact(member),
      },
    ];
  }

  /** What members may do with each other. */
  private directoryActions(member: MemberModel): ContactAction[] {
    return [
      this.call(member),
      {
        icon: 'envelope',
        label: 'member.emailMember',
        isShown: !!member.Email,
        run: () => this.sharing.shareViaEmail('', '', [member.Email]),
      },
      {
        icon: ['comment-alt', 'r'],
        label: 'member.textMember',
        isShown: environment.isNative && !!member.Mobile && !this.form.model.isCurrentUserProfile,
        run: () => void this.phoneTexts.send(member.Mobile!, ''),
      },
    ];
  }

  private call(member: MemberModel): ContactAction {
    const called = () => this.setSmartFollowUp(member, FollowUpType.Phone);
    return { icon: 'phone', label: 'member.call', isShown: !!member.Mobile, href: `tel:${member.Mobile}`, run: called };
  }

  private setSmartFollowUp(member: MemberModel, type = FollowUpType.Message): void {
    if (this.permissions.followUp.add) this.followUps.setSmartFollowUp(member, type);
  }

  private openSms(member: MemberModel): void {
    void this.dialogs.openSmsDialog({
      ...textToPerson(member.Id),
      // The phone's own messages leave no trace with the service, so a follow-up is offered for them.
      callBackAfterSend: (wasSentByPhone: boolean) => wasSentByPhone && this.setSmartFollowUp(member),
    });
  }

  private sendNotificationModal({ MemberShipId, FullName }: MemberModel): void {
    void this.dialogs.openFeatureDialog('notification', {
      usersList: [new KeyValue(MemberShipId, FullName)],
      hideCommunicateWithFilter: true,
    });
  }

  private sendEmail(): void {
    const filter = this.form.manager.filterEmail();
    void this.dialogs.openFeatureDialog('email', { url: Actions.Core.Member.listMemberUrl, filter }, 'lg');
  }

  private showQrCode({ Id, FullName }: MemberModel): void {
    void this.dialogs.openFeatureDialog('qrCode', { value: Id, desc: FullName });
  }

  private shareContact({ FullName, Mobile, Email }: MemberModel): void {
    void this.native?.social.share([FullName, Mobile, Email].filter(Boolean).join(' \n'));
  }
}
