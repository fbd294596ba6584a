import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MemberService } from '../records/member.service';

export interface LinkMemberDialogData {
  /** The server path that lists whom to choose from; all people unless given. */
  listAllMembersUrl?: string;
  /** The fields of a listed person that hold the name and the id. */
  textField?: string;
  valueField?: string;
  titleMsgKey: string;
  actionMsgKey: string;
  /** Links the opener's record to the person. */
  service: (memberId: number) => Observable<JsonActionResult>;
}

/** Asks for one person, and has the opener's record linked to them. */
@Component({
  imports: [ComboBoxComponent, DialogActionsComponent, FieldLabelComponent, ModalTemplateComponent, TranslatePipe],
  templateUrl: './link-member-with-user-entry.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LinkMemberWithUserEntryComponent extends OperationDialog<LinkMemberDialogData> {
  readonly model = this.initModel();
  protected readonly actionKey = this.data.actionMsgKey;
  private readonly members = inject(MemberService);
  private readonly api = inject(ApiService);

  listPeople({ text = '', answerWith }: ItemsRequest): void {
    const { listAllMembersUrl } = this.model;
    answerWith(listAllMembersUrl ? this.api.getData(listAllMembersUrl, { text }) : this.members.listLightMembers(text));
  }

  linkMember(): void {
    const { model, data } = this;
    model.showMemberValidationMsg = !(Number(model.selectedMemberId) > 0);
    if (!model.showMemberValidationMsg) this.perform(data.service(model.selectedMemberId));
  }

  private initModel() {
    const { listAllMembersUrl, textField = 'Value', valueField = 'Key' } = this.data;
    return { selectedMemberId: 0, showMemberValidationMsg: false, listAllMembersUrl, textField, valueField };
  }
}
