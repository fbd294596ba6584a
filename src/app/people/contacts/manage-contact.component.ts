/*
 * Runs a contact dialog in one of three modes: new, view or edit. setUrl reads the mode and the id
 * from the address and has to run before ngOnInit, which picks the request by them; show then puts
 * the answer into the model. Saving goes through the profile form and splits into creating and
 * updating. After a change the dialog announces it through ModalCommunication and then closes, or
 * opens the member dashboard after a conversion.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, ViewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { PermissionDirective } from '@app/core/permissions/permission.directive';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { MemberUtilityService } from '../custom-fields/member-utility.service';
import { MemberDataComponent } from '../profile/member-data.component';
import { ContactService } from '../records/contact.service';
import { emptyMemberVm } from '../records/empty-member';
import type { MemberModel } from '../records/member-model';
import type { MemberVm } from '../records/member-vm';

/** Shows, adds and edits a person whom the church keeps apart from its members; a contact can become one of them. */
@Component({
  selector: 'pn-manage-contact',
  imports: [
    DisableButtonFormSubmitDirective,
    IconComponent,
    MemberDataComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    PermissionDirective,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-contact.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageContactComponent extends BaseComponent implements ModalPage, OnInit {
  private readonly url = inject(UrlUtility);
  readonly model = this.initModel();
  /**
   * Unset as long as the profile isn't drawn; valid is false then and saveMember does nothing.
   */
  @ViewChild(MemberDataComponent) protected readonly profile?: MemberDataComponent;
  private readonly contacts = inject(ContactService);
  private readonly memberUtility = inject(MemberUtilityService);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  closeDialog(): void {}

  /**
   * An address without an id gives 0 and thus a new contact, with both flags false. Id 12 with
   * isView=true is for viewing, and id 12 without it for editing, so the two flags are never true
   * together.
   */
  setUrl(url: string): void {
    const { model } = this;
    model.memberId = this.url.getIdInQueryString(url.split('?')[0]) || 0;
    model.isView = model.memberId > 0 && this.url.getParameterByName(QueryStrings.isView, url) === 'true';
    model.isEdit = model.memberId > 0 && !model.isView;
  }

  ngOnInit(): void {
    const { memberId, isView, isEdit } = this.model;
    const asked = isEdit ? this.contacts.edit(memberId) : isView ? this.contacts.get(memberId) : this.contacts.new();
    // An empty form in place of a contact would invite to fill it in.
    this.requests.loadRecord(asked, (vm) => this.show(vm));
  }

  /** Asked by the save button, which a form that isn't complete must not lock. */
  get valid(): boolean {
    return !!this.profile?.memberForm.isValid;
  }

  /**
   * submit gets the saving as a callback, so whether and when it runs is up to the profile form.
   */
  saveMember(): void {
    const { isEdit, memberModalVM } = this.model;
    this.profile?.submit(() => {
      const contact = this.completed(memberModalVM.Model);
      if (isEdit) this.updateMember(contact);
      else this.createContact(contact);
    });
  }

  openEditContact(): void {
    this.modals.openModal(`${Actions.Core.Member.manageContactUrl}/${this.model.memberId}?isEdit=true`);
  }

  deleteContact(): void {
    const { memberId } = this.model;
    this.requests.confirmAndSave(
      { msgKey: 'member.confirmDeleteContact' },
      () => this.contacts.delete(memberId),
      (result) => {
        this.announce(ChangeAction.Delete, result, memberId);
        this.closeDialog();
      },
    );
  }

  /**
   * IsContact changes in the callback, so the model still shows a contact while the request runs.
   * The conversion is announced as an update, since the id stays the same.
   */
  convertToMember(): void {
    const contact = this.model.memberModalVM.Model;
    this.requests.save(this.contacts.convertContactToMember(this.model.memberId), () => {
      contact.IsContact = false;
      this.announceMemberUpdate(contact);
      this.modals.openModal(this.GetMemberDashboardUrl(this.model.memberId), true, false, true);
    });
  }

  private completed(contact: MemberModel): MemberModel {
    this.memberUtility.setDefaultValues(this.memberUtility.formatMemberDates(contact));
    return contact;
  }

  /**
   * IsContact is set before sending, so the person is created as a contact. The id to announce
   * comes from the answer, as a new contact has 0 in the model.
   */
  private createContact(contact: MemberModel): void {
    contact.IsContact = true;
    this.requests.save(this.contacts.create(contact), (result) => {
      this.announce(ChangeAction.Add, result, result.ResultData.Key);
      this.closeDialog();
    });
  }

  /**
   * Requests the record again and sends what withOwnChanges makes of it, not the object in the
   * model. sent keeps hold of that record, because the callback gets just the server's answer. The
   * profile exists here, as this runs from its submit.
   */
  private updateMember(contact: MemberModel): void {
    let sent = contact;
    const update = this.profile!.withOwnChanges(this.contacts.edit(contact.Id)).pipe(
      switchMap((record) => this.contacts.update((sent = this.completed(record)))),
    );
    this.requests.save(update, ({ ResultData }) => {
      // The answer's ResultData becomes the full name before the announcement, so listeners get
      // the name as the server returned it.
      sent.FullName = ResultData;
      this.announceMemberUpdate(sent);
      this.closeDialog();
    });
  }

  private show(vm: MemberVm | null): void {
    const { model } = this;
    // Refused: the data layer has said why, and there is nothing to fill in.
    if (!vm && !model.memberId) {
      this.closeDialog();
      return;
    }
    model.isLoading = false;
    // Id 12 with no answer, or with a record lacking an Id, counts as no access: the dialog stays
    // open and the model keeps its empty record. For a new contact, with id 0, this is false.
    model.isHaveNoAccessToMember = model.memberId > 0 && !vm?.Model?.Id;
    if (vm && !model.isHaveNoAccessToMember) model.memberModalVM = vm;
  }

  /**
   * Builds a success result around the contact, so that listeners get the whole record rather than
   * the server's own answer.
   */
  private announceMemberUpdate(contact: MemberModel): void {
    this.announce(ChangeAction.Update, { Type: 'success', ResultData: contact } as JsonActionResult, contact.Id);
  }

  private announce(action: ChangeAction, result: JsonActionResult, memberId: number): void {
    this.hub.announceMembersChanged({ action, result, memberId, isQuickAdd: false });
  }

  private initModel() {
    return {
      /** 0 for a new contact. */
      memberId: 0,
      isView: false,
      isEdit: false,
      isLoading: true,
      memberModalVM: emptyMemberVm(),
      isHaveNoAccessToMember: false,
    };
  }
}
