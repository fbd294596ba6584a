/*
 * Sends a bulk copy or move for the selected people, with isCopyToOtherService choosing the
 * targets, the wording and the operation. initModel preselects the first target and ngOnInit calls
 * serviceChanged, which loads its groups and has to run again after another target is picked.
 * copyOrMove sends the choice together with the filter from the dialog data and closes with true
 * on success.
 */
import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { KeyValue } from '@app/core/data/key-value';
import { BulkOperationType, RoleType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { MembersListService } from '../list/members-list.service';
import { GroupService } from '../records/group.service';
import type { CopyMoveDialogData } from './copy-move-dialog-data';

/**
 * Means both that no group was chosen yet and that the entry for no group was picked. Where a
 * group is required, either keeps valid false.
 */
const NO_GROUP = 0;

const wordings = {
  copy: { title: 'membersPage.copyToOtherService', message: 'member.copyToOtherServiceMessage', action: 'common.add' },
  move: { title: 'membersPage.moveToOtherService', message: 'member.moveToOtherServiceMessage', action: 'common.move' },
};

/** Copies the selected people into another church service or moves them there, if wanted into one of its groups. */
@Component({
  imports: [
    DisableButtonFormSubmitDirective,
    FormsModule,
    MobileActionDirective,
    ModalTemplateComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './add-members-to-ministry-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddMembersToMinistryDialogComponent extends OperationDialog<CopyMoveDialogData> implements OnInit {
  readonly model = this.initModel();
  protected readonly wording = wordings[this.data.isCopyToOtherService ? 'copy' : 'move'];
  private readonly groups = inject(GroupService);
  private readonly lists = inject(MembersListService);
  private readonly translate = inject(TranslateService);
  private groupsRequest?: Subscription;

  get valid(): boolean {
    const { isGroupsRequiredForCopyOrMoveMembers, selectedGroupIdToAddTo } = this.model;
    return !isGroupsRequiredForCopyOrMoveMembers || selectedGroupIdToAddTo !== NO_GROUP;
  }

  ngOnInit(): void {
    this.serviceChanged();
  }

  /**
   * Clears the group and the list before asking, so a group of the former ministry can't be sent
   * with the new one. A group leader in the ministry has to choose a group, as valid then checks.
   */
  serviceChanged(): void {
    const { model } = this;
    const service = model.churchServicesTreeForCopyOrMove.find(
      ({ ChurchServiceId }) => ChurchServiceId === model.selectedServiceIdToCopyOrMove,
    );
    model.selectedGroupIdToAddTo = NO_GROUP;
    model.selectedServiceGroups = [];
    model.isGroupsRequiredForCopyOrMoveMembers = service?.RoleType === RoleType.GroupLeader;
    // Drops an earlier request that is still running; its late answer would put the groups of
    // another ministry into the list.
    this.groupsRequest?.unsubscribe();
    // Without groups the list stays empty, so even the entry for no group is left out.
    this.groupsRequest = this.groups.listGroupsByServiceId(model.selectedServiceIdToCopyOrMove).subscribe((groups) => {
      if (groups.length)
        model.selectedServiceGroups = [new KeyValue(NO_GROUP, this.translate.instant('common.noGroup')), ...groups];
    });
  }

  copyOrMove(): void {
    if (!this.valid) return;
    const { usedFilter, filter, isCopyToOtherService, actionsServiceUrl } = this.data;
    const operation = isCopyToOtherService ? BulkOperationType.Copy : BulkOperationType.Move;
    const data = {
      churchServiceId: this.model.selectedServiceIdToCopyOrMove,
      churchServiceGroupId: this.model.selectedGroupIdToAddTo,
    };
    // bulkRequest reads the filter before Object.assign writes the result into it. The request is
    // thus the filter object of the dialog data itself, and a second try starts from the changed
    // one.
    const request = Object.assign(filter, this.lists.bulkRequest(usedFilter, filter, operation, { data }));
    this.perform(this.lists.membersBulkOperation(actionsServiceUrl, request), () => this.closeDialog(true));
  }

  /**
   * Needs at least one target, as the first one is preselected.
   */
  private initModel() {
    const { membersGridVm, isCopyToOtherService } = this.data;
    const targets = isCopyToOtherService ? membersGridVm.ChurchServicesTreeForCopy : membersGridVm.ChurchServicesTreeForMove;
    return {
      churchServicesTreeForCopyOrMove: targets,
      selectedServiceIdToCopyOrMove: targets[0].ChurchServiceId,
      selectedServiceGroups: [] as KeyValue<number, string>[],
      selectedGroupIdToAddTo: NO_GROUP,
      isGroupsRequiredForCopyOrMoveMembers: false,
    };
  }
}
