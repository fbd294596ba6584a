import { Location } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  OnDestroy,
  OnInit,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Storages } from '@app/core/constants/storage-keys';
import { MenuService } from '@app/core/menu/menu.service';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { setProfileMissingData } from '@app/core/state/user-state';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { UrlUtility } from '@app/core/utilities/url.utility';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ChangeAction, type MemberChangeEvent, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { finishTyping } from '@app/shared/guards/finish-typing';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { hasUnfinishedField, isSaveHeldUp } from '@app/shared/requests/unfinished-fields';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { AddressService } from '../address/address.service';
import { MemberUtilityService } from '../custom-fields/member-utility.service';
import { MemberDataComponent } from '../profile/member-data.component';
import { emptyMemberVm } from '../records/empty-member';
import { ManageMemberService } from '../records/manage-member.service';
import { MemberDashboardService } from '../records/member-dashboard.service';
import type { CustomFieldValue, MemberModel } from '../records/member-model';
import { ManageMemberManager } from './manage-member.manager';
import { customValues } from './prefill';

/** After the person's family has been drawn. */
const FAMILY_IS_DRAWN = 50;

/** Adds and edits a person, and the relatives who are added along the way and wait unsaved until the person is saved. */
@Component({
  selector: 'pn-manage-member',
  imports: [
    ConfirmTemplateComponent,
    DisableButtonFormSubmitDirective,
    MemberDataComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    PnModelErrorComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-member.component.html',
  styleUrl: './manage-member.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageMemberComponent implements ModalPage, OnInit, OnDestroy {
  private readonly url = inject(UrlUtility);
  private readonly localStorage = inject(LocalStorageWrapper);
  readonly model = this.initModel();

  readonly auth = inject(AuthService);
  readonly globals = inject(Globals);
  readonly menu = inject(MenuService);
  readonly hub = inject(ModalCommunication);
  readonly memberSecurity = inject(MemberSecurityService);
  readonly memberUtility = inject(MemberUtilityService);
  readonly memberService = inject(ManageMemberService);
  readonly memberDashboardService = inject(MemberDashboardService);
  readonly addresses = inject(AddressService);

  @ViewChild(MemberDataComponent) readonly profile?: MemberDataComponent;
  @ViewChild('leaveConfirmation', { static: true }) private readonly leaveConfirmation!: TemplateRef<unknown>;
  private readonly manager = new ManageMemberManager(this, inject(DestroyRef));
  private readonly dialogs = inject(DialogService);
  private readonly history = inject(Location);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly store = inject(Store);
  private mayLeave = false;
  private isSaved = false;

  get member(): MemberModel {
    return this.model.memberModalVM.Model;
  }

  /** Asked by the save button, which a form that isn't complete must not lock. */
  get valid(): boolean {
    return !!this.profile?.memberForm.isValid;
  }

  get takeMember(): ((id: number) => void) | undefined {
    return this.manager.isQuickAttendance ? this.manager.takeMember : undefined;
  }

  closeDialog(): void {}
  closeDialogWithoutChangeUrl(): void {}
  closeConfirmDialog(): void {}

  setUrl(url: string): void {
    const { model } = this;
    model.currentUrl = url;
    model.isEdit = url.split('?')[0].includes('/Edit');
    model.addingPlace = this.read(QueryStrings.addingPlace);
    model.isCheckInHasForm = !!this.read(QueryStrings.isCheckInHasForm);
    model.addOnTheFly = this.read(QueryStrings.addOnTheFly) === 'true';
    model.churchServiceId = Number(this.read(QueryStrings.churchId));
    this.setChain(Number(this.read('customId')));
    model.customFieldListFromUrl = customValues(this.read('CustomFieldList'));
    model.customFieldTextFromUrl = customValues(this.read('CustomFieldText'));
    model.saveTextKey = model.addOnTheFly ? 'common.add' : 'common.save';
  }

  ngOnInit(): void {
    const { model } = this;
    const id = model.isEdit ? this.url.getIdInQueryString(model.currentUrl.split('?')[0]) : 0;
    if (id > 0) this.manager.getMemberData(id);
    else if (!model.isEdit || model.customMemberId) this.manager.getNewMemberData(model.customMemberId);
    else Object.assign(model, { isHaveNoAccessToMember: true, isLoading: false });
  }

  /** Whoever was added along the way and never saved is gone with the dialog. */
  ngOnDestroy(): void {
    if (this.model.isMainMember) this.hub.clearTempMembers();
  }

  /** A value of the dialog's own query. */
  read(key: string): string {
    return this.url.getParameterByName(key, this.model.currentUrl);
  }

  saveMember(): void {
    this.profile?.submit(() => {
      if (this.model.isEdit) this.manager.editMember(this.member);
      else this.manager.createMember(this.member);
    });
  }

  /** Relatives who were saved along with the person are new to every list. */
  announceMembersChanged(event: MemberChangeEvent): void {
    if (this.model.isMainMember && this.auth.isLoggedIn && event.result) {
      if (this.hub.notSavedMembers?.length && event.action === ChangeAction.Update) event.action = ChangeAction.Add;
      this.hub.clearTempMembers();
    }
    this.hub.announceMembersChanged(event);
  }

  pullFromTheParentService(id: number): void {
    this.manager.pullFromTheParentService(id);
  }

  restoreArchivedMember(id: number): void {
    this.manager.restoreArchivedMember(id);
  }

  isPreviousUrlIsMemberDashboard(): boolean {
    const previous = decodeURIComponent(this.previousRoute.getPreviousUrl() ?? '');
    return previous.includes(Actions.Core.Member.getMemberDashboardUrl);
  }

  backToPreviousUrl(): void {
    this.isSaved = true;
    this.history.back();
  }

  beforeLeave(leaving: EventEmitter<boolean>): void {
    finishTyping();
    if (this.isSaved || this.mayLeave || !(this.profile?.isModelChanged() || hasUnfinishedField())) return leaving.emit(true);
    this.dialogs.openConfirmMsg({
      size: 'md',
      dialogTemplate: this.leaveConfirmation,
      parentComponent: this,
      onClose: () => leaving.emit(this.mayLeave),
    });
  }

  leaveWithoutSave(): void {
    this.mayLeave = true;
    this.closeConfirmDialog();
  }

  saveDataBeforeLeave(): void {
    this.closeConfirmDialog();
    if (!isSaveHeldUp()) this.saveMember();
  }

  updateIsUserProfileMissingData(isMissing: boolean): void {
    this.store.dispatch(setProfileMissingData({ profileMissingData: { IsMissingData: isMissing, MissedCustomFields: [] } }));
  }

  /** The member's home page leads here to add a relative. */
  openAddFamilyMember(): void {
    if (!this.localStorage.get(Storages.addFamilyMemberKey)) return;
    this.localStorage.remove(Storages.addFamilyMemberKey);
    setTimeout(() => this.profile?.addNewMember(), FAMILY_IS_DRAWN);
  }

  /** A relative whose chain was lost, for example by a reload, is added anew. */
  private setChain(customId: number): void {
    const { model, hub } = this;
    const isChainThere = !!hub.notSavedMembers;
    if (customId > 0 && isChainThere) model.customMemberId = customId;
    if (customId > 0 && !isChainThere) {
      model.isEdit = false;
      model.addOnTheFly = true;
    }
    model.isMainMember = !model.addOnTheFly && !customId;
    if (model.isMainMember) hub.clearTempMembers();
  }

  private initModel() {
    return {
      currentUrl: '',
      isLoading: true,
      isEdit: false,
      addingPlace: '',
      isCheckInHasForm: false,
      /** The person stays in the form that opened this dialog, unsent. */
      addOnTheFly: false,
      churchServiceId: 0,
      customMemberId: 0,
      isMainMember: true,
      customFieldListFromUrl: undefined as CustomFieldValue[] | undefined,
      customFieldTextFromUrl: undefined as CustomFieldValue[] | undefined,
      saveTextKey: 'common.save',
      memberModalVM: emptyMemberVm(),
      customFieldsSections: [] as FieldConfig[],
      modelStateErrors: [] as string[],
      showFamily: true,
      isHaveNoAccessToMember: false,
    };
  }
}
