/*
 * Sends invitations over one of two channels, either to people handed over by a list or to people
 * picked here by name. What a channel reaches is loaded once and kept in `loaded`, so switching
 * back and forth asks no second time. The channel in `model` decides which entry `reach` shows,
 * and `chosenIds` hides from the rest of the code whether the ids come from the list's selection
 * or from the search box. `invite` gathers these with the role choice into one request.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, OnInit, Output, ViewChild } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { CommunicationService } from '@app/communication';
import { AccountService } from '@app/core/api/account.service';
import { isAccepted } from '@app/core/data/json-action-result';
import { BulkOperationType, InvitationType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { AutocompleteMultiselectComponent } from '@app/shared/autocomplete-multiselect/autocomplete-multiselect.component';
import type { AutocompleteSearchRequest } from '@app/shared/autocomplete-multiselect/autocomplete-search-request';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { type BulkFields, BulkOperationService } from '@app/shared/list-page/bulk-operation.service';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { RoleChoice } from './role-choice';
import { RoleChoiceComponent } from './role-choice.component';
import type { BulkInviteUsersDto, Invitee } from './user-records';

/** What a people list opens the invitation with. */
export interface ManageUserDialogData {
  /**
   * True gives the invited people the member access role, so no role has to be chosen.
   */
  inviteMember: boolean;
  /** The list's path for bulk operations. */
  url: string;
  filter: BulkFields;
  title: string;
}

/** Whom a channel reaches, and for texts what the church may still send. */
interface Reach {
  MemberList: Invitee[] | null;
  HasSmsIntegration?: boolean;
  SmsCredit?: number;
}

/** Invites people by mail or text: those of a list, or those who are picked here by name. */
@Component({
  selector: 'pn-invite-users',
  imports: [
    AutocompleteMultiselectComponent,
    MatRadioModule,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    RoleChoiceComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './invite-users.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InviteUsersComponent implements OnInit {
  /** For the dialog that has an address. */
  @Output() readonly closed = new EventEmitter<void>();

  private readonly data = inject<ManageUserDialogData | null>(MAT_DIALOG_DATA, { optional: true });
  /**
   * Dialog data without a filter counts as no list at all. This field has to stay above `model`,
   * whose initial channel is read from it.
   */
  protected readonly fromList = this.data?.filter ? this.data : null;
  protected readonly model = {
    invitationType:
      this.fromList?.filter.OperationType === BulkOperationType.InviteUsersBySms ? InvitationType.Sms : InvitationType.Email,
    isSubmitted: false,
  };
  protected readonly selectedIds = new FormControl<number[]>([], { nonNullable: true });
  protected readonly picked = new FormControl<Invitee[]>([], { nonNullable: true });
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly choice = new RoleChoice(this.requests);
  protected readonly rights = inject(PermissionService).holders;
  protected readonly hasChildren = inject(Globals).currentUserSettingsVm?.HasChildren;
  protected readonly channels = InvitationType;
  protected readonly inviteeFields = { key: 'MemberId', value: 'FullName' };
  protected readonly mostListed = 50;

  @ViewChild(AutocompleteMultiselectComponent) private readonly searchBox?: AutocompleteMultiselectComponent;
  /**
   * Filled per channel as answers arrive and kept as long as the component lives. A missing entry
   * means not loaded yet, or mail without a list, which needs no loading.
   */
  private readonly loaded = new Map<InvitationType, Reach>();
  private readonly account = inject(AccountService);
  private readonly operations = inject(BulkOperationService);
  private readonly communication = inject(CommunicationService);
  private readonly hub = inject(ModalCommunication);
  private readonly dialog = inject(MatDialogRef);

  protected get reach(): Reach | undefined {
    return this.loaded.get(this.model.invitationType);
  }

  protected get chosenIds(): number[] {
    return this.fromList ? this.selectedIds.value : this.picked.value.map(({ MemberId }) => MemberId);
  }

  /** None where credit doesn't count. */
  protected get credit(): number | undefined {
    // A credit of 0 comes through as 0, so the template can tell "nothing left" from "doesn't
    // count".
    return this.reach?.HasSmsIntegration ? undefined : this.reach?.SmsCredit;
  }

  ngOnInit(): void {
    if (!this.fromList?.inviteMember) this.choice.offerMinistries();
    this.changeChannel(this.model.invitationType);
  }

  /**
   * Picked people are dropped on each switch, since the search asks for the people allowed on one
   * particular channel.
   */
  protected changeChannel(channel: InvitationType): void {
    Object.assign(this.model, { invitationType: channel, isSubmitted: false });
    this.picked.setValue([]);
    this.searchBox?.reset();
    // For a channel loaded earlier this selects its whole list again; for a new one it empties the
    // selection until the answer is in.
    this.chooseEverybody();
    const isByText = channel === InvitationType.Sms;
    if (this.reach) return;
    if (this.fromList) {
      const OperationType = isByText ? BulkOperationType.InviteUsersBySms : BulkOperationType.InviteUsersByEmail;
      // The filter is copied with the operation of the chosen channel, which leaves the list's own
      // filter object unchanged.
      const request = this.operations.send<Reach | Invitee[]>(this.fromList.url, { ...this.fromList.filter, OperationType });
      this.requests.load(request, (answer) => {
        if (!isAccepted(answer)) return;
        // Some answers are a bare array of people and others an object with credit details; both
        // are stored in the same shape.
        this.loaded.set(channel, Array.isArray(answer.ResultData) ? { MemberList: answer.ResultData } : answer.ResultData);
        // The user may have switched while waiting. A late mail answer is stored, but mustn't
        // replace the selection while texts are chosen.
        if (channel === this.model.invitationType) this.chooseEverybody();
      });
    } else if (isByText) {
      // Without a list only the credit is of interest. The empty `MemberList` is there to complete
      // the shape, as people are picked by search.
      this.requests.load(this.communication.getSmsCreditDetails(), (credit) =>
        this.loaded.set(channel, { ...credit, MemberList: [] }),
      );
    }
  }

  protected search({ txt, answerWith }: AutocompleteSearchRequest<Invitee>): void {
    const question = { InvitationType: this.model.invitationType, SearchText: txt, ExcludeMembers: this.chosenIds };
    answerWith(this.account.getMembersAllowedForUserInvitation(question));
  }

  protected invite(): void {
    const { choice } = this;
    const IsMemberAccessRole = !!this.fromList?.inviteMember;
    this.model.isSubmitted = true;
    // Member invitations skip the role check by short circuit, so `validate` isn't even called for
    // them. In both cases an empty selection stops here, with `isSubmitted` already set for the
    // template.
    if (!(IsMemberAccessRole || choice.validate()) || !this.chosenIds.length) return;
    const invitation: BulkInviteUsersDto = {
      InvitedMembersIds: this.chosenIds,
      SecurityRoleId: choice.value.SecurityRoleId ?? 0,
      ServiceId: choice.value.ServiceId,
      IsMemberAccessRole,
      InvitationType: this.model.invitationType,
      Groups: choice.groupIds.length ? choice.groupIds : null,
    };
    // Only the variant without a list announces changed users, and it does so before it closes.
    this.requests.save(this.account.bulkInviteUsers(invitation), () => {
      if (!this.fromList) this.hub.announceUsersChanged();
      this.close();
    });
  }

  /**
   * Opened from a list, the component owns its dialog and closes it; otherwise the surrounding
   * dialog is told through `closed`.
   */
  protected close(): void {
    if (this.fromList) this.dialog.close();
    else this.closed.emit();
  }

  private chooseEverybody(): void {
    this.selectedIds.setValue(this.reach?.MemberList?.map(({ MemberId }) => MemberId) ?? []);
  }
}
