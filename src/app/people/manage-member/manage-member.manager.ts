import type { DestroyRef } from '@angular/core';
import { inject } from '@angular/core';
import { type Observable, switchMap } from 'rxjs';
import { BaseManager } from '@app/core/base/base-manager';
import { objectDeepCopy } from '@app/core/base/values';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Address } from '@app/core/constants/fields';
import { quietly } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { ArchiveOption } from '@app/core/enums/enums';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { ScheduleService } from '@app/events';
import { ChangeAction } from '@app/shared/dialogs/member-change-event';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { placeName } from '../address/place-picker';
import type { MemberModel } from '../records/member-model';
import type { MemberVm } from '../records/member-vm';
import type { ManageMemberComponent } from './manage-member.component';
import { prefill } from './prefill';

/** Loads the person of the add and edit dialog and saves what was filled in. */
export class ManageMemberManager extends BaseManager<ManageMemberComponent> {
  private readonly requests: ScreenRequests;
  private readonly url = inject(UrlUtility);
  private readonly location = inject(LocationUtility);
  private readonly schedules = inject(ScheduleService);

  constructor(view: ManageMemberComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
  }

  get isQuickAttendance(): boolean {
    return this.view.model.addingPlace === QueryStrings.quickAttendance;
  }

  getMemberData(id: number): void {
    this.loadOrClose(this.view.memberService.editMember(id), (vm) => {
      this.view.model.isLoading = false;
      this.view.model.isHaveNoAccessToMember = !vm?.Model?.Id;
      if (!vm?.Model?.Id) return;
      this.show(vm, vm);
      this.view.openAddFamilyMember();
    });
  }

  /** A new person, or with a `customId` one who waits unsaved in the open dialogs. */
  getNewMemberData(customId = 0): void {
    const { model, hub, memberService } = this.view;
    const waiting: MemberModel | undefined = customId
      ? hub.notSavedMembers?.find((member) => member.CustomId === customId)
      : undefined;
    const cityId = waiting?.Address.Model.CityId || Number(this.view.read('CityId'));
    this.loadOrClose(memberService.newMember(cityId), (vm) => {
      // Refused: the data layer has said why, and there is nothing to fill in.
      if (!vm) {
        this.view.closeDialog();
        return;
      }
      this.setCountry(vm, waiting?.Address.Model.CountryId ?? Number(this.view.read('CountryId')));
      // The record in the chain changes only when this dialog is saved.
      if (waiting) vm.Model = objectDeepCopy(waiting);
      else this.fillIn(vm);
      this.show(vm, waiting ? vm : this.valuesFromUrl(vm));
      model.isLoading = false;
    });
  }

  prepareCustomFields(vm: Pick<MemberVm, 'Model'> | null): void {
    const { model, memberSecurity, memberUtility } = this.view;
    model.customFieldsSections = memberUtility.prepareCustomFields(vm, memberSecurity.getMemberRoleFieldsConfigurations());
  }

  createMember(member: MemberModel): void {
    const { model, memberService } = this.view;
    member.AddingPlace = model.addingPlace || undefined;
    if (this.isQuickAttendance && !model.isCheckInHasForm) member.ScheduleId = this.url.getIdInQueryString();
    this.complete(member);
    if (model.addOnTheFly) {
      this.view.closeDialog();
      this.announceMemberChange(null, ChangeAction.AddTemp, objectDeepCopy(member));
      return;
    }
    this.save(memberService.createMember(member), (result) => {
      this.view.closeDialog();
      this.announceMemberChange(result, ChangeAction.Add);
    });
  }

  editMember(member: MemberModel): void {
    const isOnQuickAttendance = this.location.pathname.includes(Actions.Meeting.Schedule.quickAttendanceContentUrl);
    if (isOnQuickAttendance) member.AddingPlace = QueryStrings.quickAttendance;
    this.updateMember(member);
  }

  updateMember(member: MemberModel): void {
    const { view } = this;
    const { model, memberService, memberUtility } = view;
    this.complete(member);
    if (model.customMemberId) {
      view.closeDialog();
      this.announceMemberChange(null, ChangeAction.Update, objectDeepCopy(member), model.customMemberId);
      return;
    }
    let sent = member;
    const update = view.profile!.withOwnChanges(memberService.editMember(member.Id, true)).pipe(
      switchMap((record) => {
        sent = record;
        memberUtility.formatAnswers(record);
        memberUtility.setDefaultValues(memberUtility.formatMemberDates(record));
        return memberService.updateMember(record);
      }),
    );
    this.save(update, (result) => this.updated(sent, result));
  }

  /** Whoever is found at the door in place of being entered has come. */
  readonly takeMember = (id: number): void => {
    const { model, hub } = this.view;
    if (model.isCheckInHasForm) {
      this.view.closeDialog();
      return this.announceMemberChange({ Type: 'success', ResultData: { Key: id } } as JsonActionResult, ChangeAction.Add);
    }
    const added = { ScheduleId: this.url.getIdInQueryString(), MemberEntries: [{ MemberId: id, FormUserEntry: null }] };
    this.save(this.schedules.addNonParticipantsAttendance(added), (result) => {
      this.view.closeDialog();
      hub.announceAddedNonParticipantsAttendance(result);
    });
  };

  /** The person exists in the parent church service and joins this one. */
  pullFromTheParentService(id: number): void {
    this.take(id, this.view.memberService.copyMembersToCurrentChurchService({ MemberIds: [id], GroupIds: [] }));
  }

  restoreArchivedMember(id: number): void {
    this.take(id, this.view.memberDashboardService.toggleArchiveMember({ Id: id, Option: ArchiveOption.Restore }));
  }

  announceMemberChange(
    result: JsonActionResult | null,
    action: ChangeAction,
    member: Partial<MemberModel> | null = null,
    customId?: number,
  ): void {
    const isQuickAdd = action === ChangeAction.Add && this.isQuickAttendance;
    this.view.announceMembersChanged({ action, result, member, memberId: this.view.member.Id, isQuickAdd, customId });
  }

  /** The menu names the user and counts the people. It outlives the dialog, and so does this request. */
  refreshUserSettingWithMenu(): void {
    const { auth, globals, menu } = this.view;
    auth
      .getCurrentUserSettings()
      .pipe(quietly())
      .subscribe((settings) => {
        globals.currentUserSettingsVm = settings;
        menu.set(settings.Menu);
      });
  }

  /** Whoever is there already stands in for the new person: at the door, as a gift's giver, in the family. */
  private take(Id: number, request: Observable<JsonActionResult>): void {
    const { isMainMember, isEdit } = this.view.model;
    const FullName = this.view.profile!.similar.nameOf(Id);
    this.save(request, (result) => {
      if (this.isQuickAttendance) return this.takeMember(Id);
      this.view.closeDialog();
      const answer = isMainMember && !isEdit ? { ...result, ResultData: { Key: Id, Value: FullName } } : result;
      this.announceMemberChange(answer, ChangeAction.Add, isMainMember ? null : { Id, FullName });
    });
  }

  private fillIn(vm: MemberVm): void {
    const { view } = this;
    const groupId = Number(view.read(QueryStrings.groupId));
    if (groupId) vm.Model.SelectedGroupsIds = [...(vm.Model.SelectedGroupsIds ?? []), groupId];
    if (!view.read('readDataFromUrl')) return;
    prefill(vm.Model, (key) => view.read(key));
    view.model.showFamily = view.read('showFamily') !== 'false';
  }

  /** The states that came along are those of the church's own country. */
  private setCountry(vm: MemberVm, countryId: number): void {
    const place = vm.Model.Address;
    const isOfAnother = countryId > 0 && countryId !== place.Model.CountryId;
    if (!isOfAnother) return;
    place.Model.CountryId = countryId;
    place.CountryName = placeName(vm.Countries, countryId) ?? '';
    place.IsInsideEgypt = countryId === Address.egyptCountryId;
    this.requests.load(this.view.addresses.listCities(countryId), (states) => (vm.Cities = states));
  }

  private valuesFromUrl({ Model }: MemberVm): Pick<MemberVm, 'Model'> | null {
    const { customFieldListFromUrl: list, customFieldTextFromUrl: texts } = this.view.model;
    return list || texts ? { Model: { ...Model, CustomFieldList: list ?? [], CustomFieldText: texts ?? [] } } : null;
  }

  private show(vm: MemberVm, values: Pick<MemberVm, 'Model'> | null): void {
    this.view.model.memberModalVM = vm;
    this.prepareCustomFields(values);
  }

  /** An empty form in place of a person would invite to fill it in. */
  private loadOrClose(request: Observable<MemberVm | null>, loaded: (vm: MemberVm | null) => void): void {
    this.requests.loadRecord(request, loaded);
  }

  /** Brings the record into the form in which it travels. */
  private complete(member: MemberModel): void {
    const { model, memberUtility } = this.view;
    memberUtility.getCustomFieldsValues(member, model.customFieldsSections);
    memberUtility.formatMemberDates(member);
    memberUtility.setDefaultValues(member);
    model.modelStateErrors = [];
  }

  private save<Data>(request: Observable<JsonActionResult<Data>>, accepted: (result: JsonActionResult<Data>) => void): void {
    this.requests.save(request, accepted, { fieldErrors: (errors) => (this.view.model.modelStateErrors = errors) });
  }

  private updated(member: MemberModel, result: JsonActionResult<string>): void {
    const { view } = this;
    member.FullName = result.ResultData;
    this.announceMemberChange({ ...result, ResultData: member }, ChangeAction.Update);
    if (member.Id === view.globals.currentUserSettingsVm?.CurrentMembeId) {
      this.refreshUserSettingWithMenu();
      view.updateIsUserProfileMissingData(false);
    }
    if (view.isPreviousUrlIsMemberDashboard()) view.backToPreviousUrl();
    else view.closeDialog();
  }
}
