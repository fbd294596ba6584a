/*
 * Loads one person's confession summary and passes it down to the confessions panel, while the
 * exercises panel appears only with the read right. The summary is fetched on opening and again at
 * each announced change. The two panels fetch their own rows, so only the summary passes through
 * here.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { startWith, type Subscription } from 'rxjs';
import { PermissionService } from '@app/core/permissions/permission.service';
import { MemberDashboardService } from '@app/people';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import type { MemberConfessionInfo } from '../records/confession-records';
import { MemberConfessionsComponent } from './member-confessions.component';
import { MemberSpiritualExercisesComponent } from './member-spiritual-exercises.component';

/** The confessions tab of a person's dashboard. */
@Component({
  imports: [MemberConfessionsComponent, MemberSpiritualExercisesComponent],
  template: `<pn-member-confessions
      [memberId]="memberId"
      [member]="summary"
      [isAllowedToAddConfession]="rights.confessions.add && !isArchived"
    />
    @if (rights.spritualExercises.read) {
      <pn-member-spiritual-exercises [memberId]="memberId" />
    }`,
  styles: `
    :host {
      display: grid;
      grid-auto-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }
    @media (width >= 768px) {
      :host {
        grid-auto-flow: column;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfessionTabComponent implements OnInit {
  @Input({ required: true }) memberId = 0;
  @Input() isArchived = false;

  /**
   * Null until the first answer arrives; the confessions panel ignores null and keeps the cards it
   * has.
   */
  protected summary: MemberConfessionInfo | null = null;
  protected readonly rights = inject(PermissionService).holders;
  private readonly service = inject(MemberDashboardService);
  private readonly changes = inject(ManageConfessionCommunicationService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loading?: Subscription;

  ngOnInit(): void {
    // The announcing Subject replays nothing to a new subscriber, so startWith supplies the first
    // load and sends it down the same path as later ones.
    this.requests.listen(this.changes.confessionChangedAnnounced$.pipe(startWith('')), () => {
      // Drops a request that is still running, since an older answer arriving late would overwrite
      // the newer summary.
      this.loading?.unsubscribe();
      this.loading = this.requests.load(
        this.service.getMemberConfessionInfo<MemberConfessionInfo>(this.memberId),
        (summary) => (this.summary = summary),
      );
    });
  }
}
