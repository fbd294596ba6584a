import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { RoleType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { MemberService } from '../records/member.service';
import { GroupsOperationType } from './groups-operation-type';

export interface AddRemoveToGroupsDialogData {
  /** Adds unless told otherwise. */
  operationType?: GroupsOperationType;
  /** The title, where the operation's own doesn't fit. */
  headerTransKey?: string;
  /** The people may include contacts, whom no group takes. */
  displayMembersOnlyMsg?: boolean;
  countOfFilterMembers: number;
  isGroupsNotRequired?: boolean;
  /** Does it, for the people whom the opener knows. */
  service: (groupIds: number[]) => Observable<JsonActionResult>;
}

const wordings = {
  [GroupsOperationType.AddToGroups]: {
    title: 'member.addMembersToGroupPopupTitle',
    message: 'member.addFilteredMembersToGroupMessage',
    action: 'common.add',
    actionClass: 'btn-primary',
  },
  [GroupsOperationType.RemoveFromGroups]: {
    title: 'member.removeMembersfromGroup',
    message: 'member.removeFilteredMembersToGroupMessage',
    action: 'common.remove',
    actionClass: 'btn-danger',
  },
};

/** Asks for groups, and has the opener's people put into them or taken out. */
@Component({
  selector: 'add-remove-to-groups',
  imports: [
    DisableButtonFormSubmitDirective,
    FieldLabelComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    MultiSelectComponent,
    TranslatePipe,
  ],
  templateUrl: './add-remove-to-groups.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddRemoveToGroupsComponent extends OperationDialog<AddRemoveToGroupsDialogData> implements OnInit {
  readonly model = this.initModel();
  protected readonly wording = wordings[this.model.operatorType];
  private readonly members = inject(MemberService);
  private readonly globals = inject(Globals);
  private readonly hub = inject(ModalCommunication);

  ngOnInit(): void {
    this.requests.load(this.members.listGroups(), (groups) => (this.model.groupsList = groups));
  }

  selectGroups(groupIds: number[] | null): void {
    this.model.selectedGroupIdsList = groupIds ?? [];
    this.model.showManageGroupValidationMsg = false;
  }

  manageGroups(): void {
    const { model, data } = this;
    model.showManageGroupValidationMsg = !data.isGroupsNotRequired && !model.selectedGroupIdsList.length;
    if (model.showManageGroupValidationMsg) return;
    this.perform(data.service(model.selectedGroupIdsList), (answer) => {
      this.announceLostPeople();
      this.closeDialog(answer);
    });
  }

  /** Whom a group leader takes out of the last common group is no longer the leader's to see. */
  private announceLostPeople(): void {
    const isLeader = this.globals.currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
    if (!isLeader || this.model.operatorType !== GroupsOperationType.RemoveFromGroups) return;
    this.hub.announceMembersChanged({ action: ChangeAction.Delete, result: null, memberId: 0, isQuickAdd: false });
  }

  private initModel() {
    return {
      operatorType: this.data.operationType || GroupsOperationType.AddToGroups,
      groupsList: null as KeyValue<number, string>[] | null,
      selectedGroupIdsList: [] as number[],
      showManageGroupValidationMsg: false,
    };
  }
}
