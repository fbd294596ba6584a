import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { startWith, type Subscription } from 'rxjs';
import { PermissionService } from '@app/core/permissions/permission.service';
import type { MemberModel } from '@app/people';
import { CardLayoutComponent } from '@app/shared/card-layout/card-layout.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnDatePipe } from '@app/shared/pipes';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { ManageFollowUpModalService } from '../dialog/manage-follow-up-modal.service';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpListItem } from '../records/follow-up-records';

/** The follow-ups of one person, in their dashboard. */
@Component({
  selector: 'member-FollowUps',
  imports: [
    CardLayoutComponent,
    IconComponent,
    MatMenuItem,
    NoDataResultComponent,
    PersonLinkComponent,
    PnDatePipe,
    PortionsDirective,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './member-follow-ups.component.html',
  styleUrl: './member-follow-ups.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberFollowUpsComponent implements OnInit {
  @Input({ required: true }) member!: MemberModel;
  @Input() isArchived = false;

  readonly model = { memberFollowups: null as FollowUpListItem[] | null };
  protected readonly rights = inject(PermissionService).holders.followUp;
  protected readonly dialog = inject(ManageFollowUpModalService);
  protected readonly service = inject(FollowUpService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private listing?: Subscription;

  ngOnInit(): void {
    this.requests.listen(this.hub.followUpChangeAnnounced$.pipe(startWith(null)), () => this.listMemberFollowUps());
  }

  protected doneFollowUp(id: number): void {
    this.requests.save(this.service.updateIsDone(id), () => this.hub.announceFollowUpChanged(), { alongside: true });
  }

  /** Announced, since the follow-up list may lie behind the dashboard. */
  protected openDeleteConfirm(id: number): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteFollowUp(id),
      () => this.hub.announceFollowUpChanged(),
      { notSaved: () => this.listMemberFollowUps() },
    );
  }

  private listMemberFollowUps(): void {
    this.listing?.unsubscribe();
    this.listing = this.requests.load(
      this.service.listMemberFollowUps(this.member.Id),
      (rows) => (this.model.memberFollowups = rows ?? []),
    );
  }
}
