/*
 * Lists the spiritual exercises given to one person in a paged table with a single column.
 * ListPage holds the page, the page size and the rows; the table's page event goes back to it, and
 * it asks MemberService for the page wanted. It loads on opening and again after each announced
 * confession change.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Grid } from '@app/core/constants/limits';
import { MemberService } from '@app/people';
import { ListPage } from '@app/shared/list-page/list-page';
import { TABLE } from '@app/shared/table/table';
import type { PaginationFilter } from '@app/shared/table/table-records';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import type { SpiritualExerciseListItem } from '../records/confession-records';

/** The spiritual exercises that a person has been given. */
@Component({
  selector: 'pn-member-spiritual-exercises',
  imports: [TABLE, TranslatePipe],
  template: `<div class="heading">
      <h3>{{ 'spiritualExercise.SpiritualExerciseTitle' | translate }}</h3>
    </div>
    <pn-table
      idPropName="Id"
      [ignoreHeight]="true"
      [hideSkeletonAvatar]="true"
      [dataSource]="list.dataSource"
      [pageSize]="list.filter.PageSize"
      [pageIndex]="list.filter.Page"
      (page)="list.pageChanged($event)"
    >
      <pn-table-column field="Exercise">
        <ng-template pnTemplateHeader>{{ 'spiritualExercise.SpiritualExerciseTitle' | translate }}</ng-template>
        <ng-template pnTemplateCell let-row="element"
          ><bdi>{{ row.Exercise }}</bdi></ng-template
        >
      </pn-table-column>
    </pn-table>`,
  styleUrl: './member-spiritual-exercises.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberSpiritualExercisesComponent implements OnInit {
  @Input({ required: true }) memberId = 0;

  private readonly service = inject(MemberService);
  private readonly changes = inject(ManageConfessionCommunicationService);
  /**
   * MemberId is added at each call, so a load uses whatever id the input holds at that moment.
   * During field initialisation that is still 0, which is why nothing is loaded here.
   */
  protected readonly list = new ListPage<PaginationFilter, SpiritualExerciseListItem>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeDashboard },
    (filter) => this.service.listSpritualExcercisesForMember({ MemberId: this.memberId, ...filter }),
  );

  ngOnInit(): void {
    this.list.load();
    // A confession carries the ids of its selected exercises, so saving or removing one can alter
    // this table too.
    this.list.reloadOn(this.changes.confessionChangedAnnounced$);
  }
}
