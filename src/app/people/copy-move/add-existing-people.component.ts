/*
 * Offers a search for people and adds the chosen ones to one of two targets, depending on groupId
 * in the dialog data. With a groupId, they are put into that group by a bulk operation; without
 * one, they are copied into the current church service, together with the groups picked in the
 * form. The same groupId decides how widely getMembersNames searches and whether a group has to be
 * picked. chosenIds feeds the search as well as both requests.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { BulkOperationType, FamilySearchType, RoleType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { DateUtility } from '@app/core/utilities/date.utility';
import { AutocompleteMultiselectComponent } from '@app/shared/autocomplete-multiselect/autocomplete-multiselect.component';
import type { AutocompleteSearchRequest } from '@app/shared/autocomplete-multiselect/autocomplete-search-request';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { GroupsOperationType } from '../groups/groups-operation-type';
import { ManageMemberService } from '../records/manage-member.service';
import { MemberService } from '../records/member.service';
import { type LightMember, MergeMembersService } from '../records/merge-members.service';

export interface AddExistingPeopleDialogData {
  /** The group that the people page shows; without one the people join the church service. */
  groupId?: number;
  churchServiceGroups: KeyValue<number, string>[];
}

/**
 * An empty array fails Validators.required, so a required list needs at least one entry.
 * nonNullable makes a reset return to the empty list rather than null.
 */
const listOf = <Item>(isRequired: boolean) =>
  new FormControl<Item[]>([], { nonNullable: true, validators: isRequired ? Validators.required : [] });

/** Adds people whom the account already knows to the group or the church service. */
@Component({
  selector: 'pn-add-existing-people',
  imports: [
    AutocompleteMultiselectComponent,
    DisableButtonFormSubmitDirective,
    FieldErrorComponent,
    FieldLabelComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    MultiSelectComponent,
    ReactiveFormsModule,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './add-existing-people.component.html',
  styleUrl: './add-existing-people.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddExistingPeopleComponent extends OperationDialog<AddExistingPeopleDialogData> {
  private readonly dateUtility = inject(DateUtility);
  private readonly globals = inject(Globals);
  private readonly people = inject(MergeMembersService);
  private readonly members = inject(MemberService);
  private readonly manageMembers = inject(ManageMemberService);
  /** A group leader sees only people of the own groups. */
  protected readonly isGroupsRequiredToAddExistingPeople =
    !this.data.groupId && this.globals.currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
  /**
   * Reads isGroupsRequiredToAddExistingPeople, so it has to stay below that field: initializers
   * run from top to bottom.
   */
  protected readonly addExistingPeopleForm = new FormGroup({
    selectedMembersList: listOf<LightMember>(true),
    groupIds: listOf<number>(this.isGroupsRequiredToAddExistingPeople),
  });

  /**
   * Without a groupId the search covers the whole account and archived people; with one, neither.
   * People already chosen are excluded: with 5 and 6 in the form, ExcludedMembersIds is [5, 6].
   * The component doesn't subscribe but hands the request to answerWith.
   */
  getMembersNames({ txt, answerWith }: AutocompleteSearchRequest<LightMember>): void {
    const isForService = !this.data.groupId;
    const request = {
      SearchText: txt,
      IncludeArchived: isForService,
      ExcludedMembersIds: this.chosenIds,
      SearchInAccount: isForService,
    };
    const answer = this.globals.isDiocese
      ? this.people.listLightMembersWithMetaData(request)
      : this.people.listLightMembersByName(request);
    answerWith(answer);
  }

  age({ Birthday }: LightMember): number {
    return this.dateUtility.diffDates(this.dateUtility.getNewMomentDate(), Birthday, 'years');
  }

  /**
   * Empty parts are dropped before joining, so a person with just an address gets no leading dash.
   */
  reach({ Mobile, Address }: LightMember): string {
    return [Mobile, Address].filter(Boolean).join(' - ');
  }

  /**
   * An invalid form sends nothing. A groupId of 0 counts as none, here as in the other checks.
   */
  addPeople(): void {
    const { groupId } = this.data;
    if (this.addExistingPeopleForm.valid)
      this.perform(groupId ? this.addExitingPeopleToGroup(groupId) : this.addExitingPeopleToService());
  }

  private get chosenIds(): number[] {
    return this.addExistingPeopleForm.controls.selectedMembersList.value.map(({ Id }) => Id);
  }

  /**
   * listMembers carries out the bulk operation named by OperationType. SelectAll is false, so
   * SelectedOrExcludedIds holds the people to add, not those to leave out. The details travel in
   * ExtraInfo as JSON text.
   */
  private addExitingPeopleToGroup(groupsIds: number): Observable<JsonActionResult> {
    return this.members.listMembers({
      ExtraInfo: JSON.stringify({ data: { groupsIds, manageOptions: GroupsOperationType.AddToGroups } }),
      OperationType: BulkOperationType.AddOrRemoveToGroups,
      Page: 0,
      PageSize: 0,
      SelectAll: false,
      SelectedOrExcludedIds: this.chosenIds,
      CommunicateWith: FamilySearchType.All,
    });
  }

  private addExitingPeopleToService(): Observable<JsonActionResult> {
    // The field holds nothing at all once its last group was taken out.
    const GroupIds = this.addExistingPeopleForm.controls.groupIds.value ?? [];
    // A group leader gets here with at least one group, as the form is invalid otherwise; for
    // others an empty GroupIds is allowed.
    return this.manageMembers.copyMembersToCurrentChurchService({ MemberIds: this.chosenIds, GroupIds });
  }
}
