import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, OnInit, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { memberDashboardUrl } from '@app/core/base/base-component';
import { MemberFields } from '@app/core/constants/fields';
import { MergeDuplicatesFilter } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe } from '@app/shared/pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { MergeMembersService } from '../records/merge-members.service';
import type { DuplicateMemberVm } from './duplicate-member-vm';
import { type AfterMerge, MergeDialogComponent } from './merge-dialog.component';

interface DuplicateGroup {
  key: string;
  members: DuplicateMemberVm[];
}

const idsOf = (members: DuplicateMemberVm[]) => members.map(({ Id }) => Id).join();

const FILTERS: [MergeDuplicatesFilter, textKey: string][] = [
  [MergeDuplicatesFilter.All, 'common.all'],
  [MergeDuplicatesFilter.Name, 'membersPage.name'],
  [MergeDuplicatesFilter.Email, 'membersPage.email'],
  [MergeDuplicatesFilter.Mobile, 'membersPage.mobile'],
  [MergeDuplicatesFilter.SSN, 'manageMemberFields.fields.SSN'],
];

/** Lists the people who seem to be recorded twice; each chosen group is merged into the one person to keep. */
@Component({
  selector: 'pn-duplicate-groups',
  imports: [
    FormsModule,
    IconComponent,
    MatCheckbox,
    MatRadioModule,
    NoDataResultComponent,
    PnDatePipe,
    PortionsDirective,
    SelectComponent,
    SkeletonComponent,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './duplicate-groups.component.html',
  styleUrl: './duplicate-groups.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DuplicateGroupsComponent implements OnInit {
  @Output() readonly left = new EventEmitter<void>();

  readonly model = {
    mergeDuplicatesFilter: MergeDuplicatesFilter.All,
    excludeSameFamilyMembers: true,
    /** Null until the first search has ended. */
    duplicateMembers: null as DuplicateGroup[] | null,
    selected: new Set<DuplicateGroup>(),
  };

  private readonly translate = inject(TranslateService);
  private readonly usesSsn = !!inject(Globals).currentUserSettingsVm?.EnableUsingSsnAccess;
  protected readonly filters = FILTERS.filter(([filter]) => filter !== MergeDuplicatesFilter.SSN || this.usesSsn).map(
    ([Key, textKey]) => ({ Key, Value: this.translate.instant(textKey) }),
  );
  protected readonly isFamilyEnabled = inject(MemberSecurityService).isMemberFieldEnabled(MemberFields.FamilyMember);
  protected readonly people = inject(PermissionService).holders.members;
  private readonly service = inject(MergeMembersService);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private search?: Subscription;

  ngOnInit(): void {
    this.getDuplicateMembers();
    this.requests.listen(this.hub.membersChangeAnnounced$, () => this.getDuplicateMembers(true));
  }

  /** With `keepsChoices`, groups of the same people stay ticked, each with the person to keep. */
  getDuplicateMembers(keepsChoices = false): void {
    const { model } = this;
    this.search?.unsubscribe();
    this.search = this.requests.load(
      this.service.getDuplicateMembers(model.excludeSameFamilyMembers, model.mergeDuplicatesFilter),
      (found) => {
        const former = new Map(keepsChoices ? model.duplicateMembers?.map((group) => [idsOf(group.members), group]) : []);
        model.duplicateMembers = (found ?? []).map(({ Key: key, Value: members }) => {
          const same = former.get(idsOf(members));
          same?.members.forEach((member, at) => Object.assign(member, members[at], { IsSelected: member.IsSelected }));
          return same ? Object.assign(same, { key }) : { key, members };
        });
        model.selected = new Set(model.duplicateMembers.filter((group) => model.selected.has(group)));
      },
    );
  }

  selectMembers(group: DuplicateGroup): void {
    if (!this.model.selected.delete(group)) this.model.selected.add(group);
  }

  selectOrDeselectAll(isSelected: boolean): void {
    this.model.selected = new Set(isSelected ? this.model.duplicateMembers : []);
  }

  selectDestinationMember({ members }: DuplicateGroup, kept: DuplicateMemberVm): void {
    for (const member of members) member.IsSelected = member === kept;
  }

  confirmExecuteMerge(): void {
    const { duplicateMembers, selected } = this.model;
    const groups = duplicateMembers!.filter((group) => selected.has(group)).map((group) => group.members);
    const dialog = this.dialogs.openDialog<MergeDialogComponent, AfterMerge>(MergeDialogComponent, groups, 'md', '', true);
    this.requests.listen(dialog.afterClosed(), (next) => {
      if (next === 'again') this.getDuplicateMembers();
      if (next === 'start') this.left.emit();
    });
  }

  protected keptOf({ members }: DuplicateGroup): DuplicateMemberVm | undefined {
    return members.find((member) => member.IsSelected);
  }

  protected openMemberDashboard(id: number): void {
    this.modals.openModal(memberDashboardUrl(id));
  }
}
