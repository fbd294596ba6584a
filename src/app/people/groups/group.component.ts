import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { GroupPrivacy } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { type Channel, CHANNELS, mayWriteBy } from '@app/shared/dialogs/message-channels';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { IconAsImageComponent } from '@app/shared/icon-as-image/icon-as-image.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { SearchComponent } from '@app/shared/search/search.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { TABLE } from '@app/shared/table/table';
import type { Group } from '../records/group';
import { GroupManager } from './group.manager';

const { Core } = Actions;

const privacyKeys = {
  [GroupPrivacy.Users]: 'schedulePage.privacyEvent.users',
  [GroupPrivacy.Members]: 'schedulePage.privacyEvent.members',
};

/** The church service's groups, and what can be done with each. */
@Component({
  selector: 'pn-group',
  imports: [
    ExportButtonComponent,
    FabBtnDirective,
    IconAsImageComponent,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    MatTooltip,
    MobileActionDirective,
    NgTemplateOutlet,
    RowMenuButtonComponent,
    SearchComponent,
    SrcDirective,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './group.component.html',
  styleUrl: './group.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GroupComponent extends BaseComponent implements OnInit {
  protected readonly rights = inject(PermissionService).holders;
  readonly model = { showPrivacy: false, hasLegacyLeaders: false };
  protected readonly manager = new GroupManager(this, inject(DestroyRef));
  protected readonly list = this.manager.list;
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly navigation = inject(PnNavigation);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
    this.list.reloadOn(this.hub.groupsChangeAnnounced$);
    this.list.load();
  }

  newGroup(): void {
    this.openEditor(Core.Group.newGroupUrl);
  }

  editGroup({ Id }: Group): void {
    this.openEditor(`${Core.Group.editGroupUrl}/${Id}`);
  }

  openTransferMembers(): void {
    this.modals.openModal(Core.Group.transferMembersUrl);
  }

  openNewMemberModal({ Id }: Group): void {
    this.modals.openModal(`${Core.Member.newMember}?${QueryStrings.groupId}=${Id}`);
  }

  openMemberDialog(id: number): void {
    this.modals.openModal(this.GetMemberDashboardUrl(id));
  }

  navigateToMembersPage({ Id }: Group): void {
    void this.navigation.navigate(`${Core.Member.pageUrl}?${QueryStrings.groupId}=${Id}`);
  }

  privacyKey({ Privacy }: Group): string {
    return Privacy ? privacyKeys[Privacy] : '';
  }

  /** The ways of writing that the user has for the group. */
  channelsTo({ MembersCount }: Group): Channel[] {
    return MembersCount > 0 ? CHANNELS.filter((channel) => mayWriteBy(channel, this.rights.members)) : [];
  }

  hasMenu(group: Group): boolean {
    const { members, groups } = this.rights;
    return members.add || groups.edit || groups.delete || this.channelsTo(group).length > 0;
  }

  private openEditor(url: string): void {
    this.modals.openModal(`${url}?${QueryStrings.showPrivacy}=${this.model.showPrivacy}`);
  }
}
