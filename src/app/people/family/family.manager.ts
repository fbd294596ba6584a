import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { map, type Observable, type Subscription } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { BaseViewManager } from '@app/core/base/base-manager';
import { objectDeepCopy } from '@app/core/base/values';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { MemberFields } from '@app/core/constants/fields';
import type { KeyValue } from '@app/core/data/key-value';
import { FamilyRole, MemberEntryType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { ProfilingService } from '@app/core/tenant/profiling.service';
import { UrlUtility } from '@app/core/utilities/url.utility';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ChangeAction, type MemberChangeEvent } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { MemberUtilityService } from '../custom-fields/member-utility.service';
import type { ProfileForm } from '../profile/profile-form';
import { MemberService } from '../records/member.service';
import type { FamilyMemberItem, MemberModel } from '../records/member-model';
import { UnsavedMembers } from './unsaved-members';

/** The family part of one profile form, which owns it and calls these when something happens in the form. */
export class FamilyManager extends BaseViewManager<ProfileForm> {
  /** The person chosen to join the family. */
  existingFamilyMember: Partial<FamilyMemberItem> = {};
  showExistingFamliyMemberSection = false;
  /** The family was to grow, but by nobody. */
  isMemberInvalid = false;

  private readonly destroyed = inject(DestroyRef);
  private readonly service = inject(MemberService);
  private readonly memberUtility = inject(MemberUtilityService);
  private readonly unsaved = new UnsavedMembers();
  private readonly dialogs = inject(DialogService);
  private readonly modals = inject(PnModalService);
  private readonly globals = inject(Globals);
  private joining?: Subscription;
  private readonly url = inject(UrlUtility);

  get isReadOnly(): boolean {
    return this.view.isControlInViewMode(MemberFields.FamilyMember);
  }

  /** Sets `canAddFamilyMember` and `isFamilySectionDisplayed` on the form's model; at the start and with each record. */
  checkFamilySectionVisibility(): void {
    const { model, isView } = this.view;
    const { FamilyMembers, RelatedFamilyMembers } = this.member;
    const hasFamily = (FamilyMembers?.length ?? 0) > 1;
    model.canAddFamilyMember = this.canAddFamilyMember();
    // Without a family of one's own there is nothing to see.
    model.isFamilySectionDisplayed = hasFamily || (!isView && (model.canAddFamilyMember || !!RelatedFamilyMembers?.length));
  }

  /** Sets `isCanApplyOnAllFamilyMembers`; at the start and with each record. */
  detectIsCanApplyOnAllFamilyMembers(): void {
    const { model, memberSecurity, isEdit, showFamliy } = this.view;
    const isOpen = isEdit && showFamliy && memberSecurity.canManageField(MemberFields.FamilyMember);
    model.isCanApplyOnAllFamilyMembers = isOpen && !!this.member.FamilyMembers?.length;
  }

  /** A part of the name was typed. */
  updateNameInFamily(): void {
    const own = this.member.FamilyMembers?.find(({ IsCurrentMember }) => IsCurrentMember);
    if (own) own.Name = this.typedName;
  }

  /** A person was added or changed in a dialog; the form has handled `AddUpdateUser` itself. */
  membersChanged({ action, member: announced, customId }: MemberChangeEvent): void {
    const member = announced as MemberModel;
    if (member.Id) {
      // Taken over or restored in the dialog of a new relative.
      this.existingFamilyMember = { MemberId: member.Id, Name: member.FullName };
      this.addExistingFamliyMember();
    } else if (action === ChangeAction.Update && customId) this.relativeChanged(customId, member);
    else this.relativeAdded(member);
    this.detectIsCanApplyOnAllFamilyMembers();
    this.view.markForCheck();
  }

  /** Opens the dialog of a new family member, also for the add dialog when the member's home page asked for it. */
  addNewMember(): void {
    if (this.view.isMainMember) this.initOrUpdateTempMembers();
    this.view.memberFormService.updateModelFromMemberForm(this.member);
    this.openOver(Actions.Core.Member.newMember, this.sharedWithFamily);
  }

  editNotSavedMember({ MemberData }: FamilyMemberItem): void {
    if (!MemberData?.CustomId) return;
    this.initOrUpdateTempMembers();
    const query = { customId: MemberData.CustomId, [QueryStrings.churchId]: this.view.churchServiceIdVal || null };
    this.openOver(`${Actions.Core.Member.editPageUrl}/0`, query);
  }

  /** Answers the list of people to choose from; nobody joins a family twice. */
  listLightMembers({ text, answerWith }: ItemsRequest): void {
    const there = new Set([this.member.Id, ...(this.member.FamilyMembers ?? []).map(({ MemberId }) => MemberId)]);
    const people: Observable<KeyValue<number>[] | null> = this.service.listLightMembers(text);
    answerWith(people.pipe(map((found) => found?.filter(({ Key }) => !there.has(Key)))));
  }

  addExistingFamliyMember(box?: FormControl<string | null>): void {
    const chosen = { ...this.existingFamilyMember };
    const shown = box?.value;
    this.isMemberInvalid = !chosen.MemberId;
    if (!chosen.MemberId || this.joining?.closed === false) return;
    const answer = this.service.getMemberFamily(chosen.MemberId).pipe(takeUntilDestroyed(this.destroyed));
    this.joining = answer.subscribe((family) => this.familyJoins(chosen, family, box?.value !== shown));
  }

  deleteFamilyMemeber(row: FamilyMemberItem): void {
    this.askToRemove(() => {
      const others = (this.member.FamilyMembers ?? []).filter((one) => one !== row);
      if (!row.FamilyId) this.unsaved.deleteTempMember(row.MemberData);
      // Nobody is a family alone.
      this.member.FamilyMembers = others.length > 1 ? others : [];
    });
  }

  deleteRelatedFamily(row: FamilyMemberItem): void {
    this.askToRemove(() => {
      this.member.RelatedFamilyMembers = (this.member.RelatedFamilyMembers ?? []).filter((one) => one !== row);
    });
  }

  canOpenDashboard({ MemberDashboardUrl, MemberId }: FamilyMemberItem): boolean {
    return this.view.isView && !!MemberDashboardUrl && MemberId !== this.member.Id;
  }

  openMemberDashboardDialog(row: FamilyMemberItem): void {
    if (this.canOpenDashboard(row)) this.modals.openModal(row.MemberDashboardUrl!);
  }

  private get member(): MemberModel {
    return this.view.data.Model;
  }

  private get typedName(): string {
    const { firstName, secondName, thirdName, fourthName } = this.view.memberForm.value;
    return this.nameOf(firstName, secondName, thirdName, fourthName);
  }

  /** In Egypt all names count. */
  private nameOf(...parts: (string | null | undefined)[]): string {
    return (this.view.model.isInsideEgypt ? parts : parts.slice(0, 2)).filter(Boolean).join(' ');
  }

  /** What a row shows of a person who isn't saved yet. */
  private shownOf(record: MemberModel): Pick<FamilyMemberItem, 'Name' | 'MemberData' | 'PhotoPath'> {
    const { FirstName, SecondName, ThirdName, FourthName } = record.Name;
    return { Name: this.nameOf(FirstName, SecondName, ThirdName, FourthName), MemberData: record, PhotoPath: record.PhotoFile };
  }

  /** A relative's own dialog builds no family; members add only to their own. */
  private canAddFamilyMember(): boolean {
    const { model, memberSecurity, isMainMember } = this.view;
    const { Id, IsPendingApproval } = this.member;
    const isRelative = !isMainMember && model.isAddModeOrEditTempMember;
    const isOther = Id > 0 && Id !== this.globals.currentUserSettingsVm?.CurrentMembeId;
    const isClosed = model.isMemberAccess ? isOther : IsPendingApproval;
    return memberSecurity.canAddField(MemberFields.FamilyMember) && !isRelative && !isClosed;
  }

  private initializeFamilyList(): FamilyMemberItem[] {
    const rows = (this.member.FamilyMembers ??= []);
    if (rows.length) return rows;
    rows.push({
      FamilyRole: FamilyRole.Primary,
      Name: this.typedName,
      IsCurrentMember: true,
      MemberData: null,
      MemberDashboardUrl: '',
      MemberId: this.member.Id,
      PhotoPath: '',
      FamilyId: 0,
      IsArchived: false,
      IsPending: false,
      Mobile: '',
    });
    return rows;
  }

  /** The chosen person brings the whole family along; the server still counts people who were only just taken out here. */
  private familyJoins(chosen: Partial<FamilyMemberItem>, family: FamilyMemberItem[], isNextTyped: boolean): void {
    const rows = this.initializeFamilyList();
    const alone = { ...chosen, FamilyRole: FamilyRole.Other } as FamilyMemberItem;
    // Rows that can't be changed here share an id; their address tells whose they are.
    const isThere = ({ MemberId, MemberDashboardUrl: url }: FamilyMemberItem) =>
      rows.some((row) => row.MemberId === MemberId || (!!url && row.MemberDashboardUrl === url));
    const joining = (family.length ? family : [alone]).filter((one) => !isThere(one));
    this.join(rows, ...joining.map((row) => ({ ...row, IsCurrentMember: false })));
    // Whoever was chosen meanwhile, or is being typed, is still to be added.
    if (this.existingFamilyMember.MemberId === chosen.MemberId && !isNextTyped) {
      this.existingFamilyMember = {};
      this.showExistingFamliyMemberSection = false;
    }
    this.detectIsCanApplyOnAllFamilyMembers();
    this.view.markForCheck();
  }

  /** A box that is there only since somebody joined starts unticked: theirs are the phone and the address that would go. */
  private join(rows: FamilyMemberItem[], ...joining: FamilyMemberItem[]): void {
    const { memberForm } = this.view;
    if (!this.view.isApplyOffered('Telephone')) memberForm.patchValue({ applyPhoneToAllFamily: false });
    if (!this.view.isApplyOffered('Address')) memberForm.form.patchValue({ address: { applyOnAllFamilyMembers: false } });
    rows.push(...joining);
  }

  private relativeAdded(record: MemberModel): void {
    const rows = this.initializeFamilyList();
    if (!this.unsaved.isStarted) this.initOrUpdateTempMembers();
    this.unsaved.addNewTempMember(record);
    this.join(rows, { FamilyRole: FamilyRole.Other, ...this.shownOf(record) });
  }

  private relativeChanged(customId: number, record: MemberModel): void {
    this.unsaved.updateTempMember(customId, record);
    const row = this.member.FamilyMembers?.find(({ MemberData }) => MemberData?.CustomId === customId);
    if (row) Object.assign(row, this.shownOf(record));
  }

  /** The person is among the unsaved too while new, so that the relatives' forms know what is typed here. */
  private initOrUpdateTempMembers(): void {
    const { member, unsaved } = this;
    const { memberFormService: form } = this.view;
    form.updateModelFromMemberForm(member);
    if (form.customMemberId && unsaved.isStarted) unsaved.updateTempMember(form.customMemberId, member);
    else if (!member.Id) {
      form.customMemberId ||= 1;
      unsaved.start({ ...objectDeepCopy(member), CustomId: form.customMemberId });
    } else if (!unsaved.isStarted) unsaved.start();
  }

  /** What a new relative begins with, as the add dialog reads it from its address. */
  private get sharedWithFamily(): object {
    const { mobile, email } = this.view.memberForm.value;
    return {
      showFamily: false,
      ...this.member.Address.Model,
      CustomFieldList: this.addressValues(MemberEntryType.List),
      CustomFieldText: this.addressValues(MemberEntryType.Text),
      Telephone: this.member.Telephone,
      readDataFromUrl: true,
      [QueryStrings.addOnTheFly]: true,
      ...(appInjector.get(ProfilingService).isProfileWzCustomRegistration && { Mobile: mobile, Email: email }),
      [QueryStrings.churchId]: this.view.churchServiceIdVal || null,
    };
  }

  private addressValues(type: MemberEntryType): string | null {
    const fields = this.view.model.addressCustomFields.filter(({ MemberEntryType: own }) => own === type);
    const values = this.memberUtility.getListOfCustomFieldsWithValues(fields, type);
    return values.length ? JSON.stringify(values) : null;
  }

  /** Over the form, which stays as it is. */
  private openOver(page: string, query: object): void {
    const filled = Object.entries(query).filter(([, value]) => value !== null && value !== undefined && value !== '');
    this.modals.openModal(this.url.getFullUrl(page, Object.fromEntries(filled)), false);
  }

  private askToRemove(remove: () => void): void {
    this.dialogs.openDefaultConfirmMsg({ msgKey: 'family.deleteRelationConfirmationMessage' }, (isConfirmed) => {
      if (!isConfirmed) return;
      remove();
      this.detectIsCanApplyOnAllFamilyMembers();
      this.view.markForCheck();
    });
  }
}
