import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { PermissionService } from '@app/core/permissions/permission.service';
import { MemberDashboardService, type MemberNoteDto } from '@app/people';
import { CardLayoutComponent } from '@app/shared/card-layout/card-layout.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnDatePipe } from '@app/shared/pipes';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { NoteDialogComponent, type NoteDialogData } from './note-dialog.component';

/** What staff have written down about a person. */
@Component({
  selector: 'member-notes',
  imports: [
    CardLayoutComponent,
    IconComponent,
    MatMenuItem,
    PersonLinkComponent,
    PortionsDirective,
    NoDataResultComponent,
    PnDatePipe,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './member-notes.component.html',
  styleUrl: './member-notes.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberNotesComponent implements OnInit {
  @Input({ required: true }) memberId = 0;
  @Input() isArchived = false;

  readonly model = { memberNotes: null as MemberNoteDto[] | null };
  protected readonly rights = inject(PermissionService).holders;
  private readonly service = inject(MemberDashboardService);
  private readonly dialogUtility = inject(DialogUtilityService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private listing?: Subscription;

  ngOnInit(): void {
    this.listNotes();
  }

  addNewMemberNote(): void {
    this.openNotePopup();
  }

  editMemberNote(id: number): void {
    this.requests.ask(this.service.editMemberNote(id), (note) => (note ? this.openNotePopup(note) : this.listNotes()));
  }

  openDeleteConfirm(id: number): void {
    const listNotes = () => this.listNotes();
    this.requests.confirmAndSave(ARE_YOU_SURE, () => this.service.deleteMemberNote(id), listNotes, { notSaved: listNotes });
  }

  private openNotePopup(note?: MemberNoteDto): void {
    const data: NoteDialogData = { memberId: this.memberId, note };
    this.requests.listen(
      this.dialogUtility.openDialog(NoteDialogComponent, data, 'md').afterClosed(),
      (answer) => answer?.Type && this.listNotes(),
    );
  }

  private listNotes(): void {
    this.listing?.unsubscribe();
    this.listing = this.requests.load(
      this.service.listMemberNotess(this.memberId),
      (notes) => (this.model.memberNotes = notes ?? []),
    );
  }
}
