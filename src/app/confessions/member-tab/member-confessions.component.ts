/*
 * Shows one person's confessions as a paged list with summary cards, and starts adding, editing
 * and deleting them. The cards are built from the parent's summary input, whereas the rows are
 * fetched here. Adding and editing only open an editor address as a modal; the rows follow once a
 * change is announced. Deleting makes that announcement itself, which also leads the parent tab to
 * fetch a new summary and so brings new cards.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Grid } from '@app/core/constants/limits';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { MemberDashboardService } from '@app/people';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import { DashboardCardComponent } from '@app/shared/dashboard-card/dashboard-card.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { PnDatePipe } from '@app/shared/pipes';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { TABLE, TableComponent } from '@app/shared/table/table';
import type { PaginationFilter } from '@app/shared/table/table-records';
import { ConfessionService } from '../confession.service';
import { ConfessionMenuComponent } from '../confession-menu.component';
import { editConfessionAddress, newConfessionAddress } from '../editor/editor-address';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import { NotesComponent } from '../notes.component';
import type { ConfessionListItem, MemberConfessionInfo } from '../records/confession-records';

/** One person's confessions and their summary. */
@Component({
  selector: 'pn-member-confessions',
  imports: [ConfessionMenuComponent, DashboardCardComponent, IconComponent, NotesComponent, PnDatePipe, TABLE, TranslatePipe],
  templateUrl: './member-confessions.component.html',
  styleUrl: './member-confessions.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberConfessionsComponent implements OnInit {
  @Input({ required: true }) memberId = 0;
  @Input() isAllowedToAddConfession = false;
  /**
   * A null summary, as before the parent's first answer, leaves the current cards alone. A summary
   * whose Confens is 0 empties them, so no old dates linger once the last confession is gone.
   */
  @Input() set member(info: MemberConfessionInfo | null) {
    if (info) this.model.memberCards = info.Confens ? this.cardsOf(info) : [];
  }

  readonly model = { memberCards: [] as DashboardCard[] };
  protected readonly rights = inject(PermissionService).holders;
  /**
   * The callback reads dashboard and memberId only when a load runs. Neither is ready while this
   * field is initialised: dashboard is declared further down and memberId is still 0. Loading
   * therefore has to wait for ngOnInit.
   */
  protected readonly list = new ListPage<PaginationFilter, ConfessionListItem>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeDashboard },
    (filter) => this.dashboard.listConfessionForUser({ MemberId: this.memberId, ...filter }),
  );
  private readonly table = viewChild.required(TableComponent);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly dashboard = inject(MemberDashboardService);
  private readonly service = inject(ConfessionService);
  private readonly changes = inject(ManageConfessionCommunicationService);
  private readonly modals = inject(PnModalService);
  private readonly formats = inject(DateFormatService);
  private readonly texts = inject(TranslateService);

  ngOnInit(): void {
    this.list.load();
    // Brings in confessions saved elsewhere, such as in the editor, as well as the deletions
    // announced below.
    this.list.reloadOn(this.changes.confessionChangedAnnounced$);
  }

  protected addConfession(): void {
    this.modals.openModal(newConfessionAddress(this.memberId), false);
  }

  protected editConfession({ Id }: ConfessionListItem): void {
    this.modals.openModal(editConfessionAddress(Id), false);
  }

  protected deleteConfession({ Id }: ConfessionListItem): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteConfession(Id),
      () => {
        // The row leaves the table first; the announcement then reloads this list and refreshes
        // the summary in the parent tab.
        this.table().removeRowFromGrid(Id);
        this.changes.announceConfessionChanged();
      },
    );
  }

  /**
   * Gives the first date, the last date and the count, plus the next date only when one is set.
   * With Confens 5 and a null NextConfessionDate the result is three cards, the last of them
   * showing 5.
   */
  private cardsOf({
    FirstConfessionDate,
    LastConfessionDate,
    NextConfessionDate,
    Confens,
  }: MemberConfessionInfo): DashboardCard[] {
    // The title is looked up when the card is built and stored in it, so it stays as it is until
    // the next summary arrives.
    const card = (titleKey: string, CardValue: string | number) =>
      ({ CardTitle: this.texts.instant(titleKey), CardValue }) as DashboardCard;
    const dayCard = (titleKey: string, day: string | null) => card(titleKey, this.formats.getDateFormat(day));
    return [
      dayCard('confession.FirstConfessionDate', FirstConfessionDate),
      dayCard('confession.LastConfessionDate', LastConfessionDate),
      card('confession.NoOfConfessions', Confens),
      ...(NextConfessionDate ? [dayCard('confession.NextConfessionDate', NextConfessionDate)] : []),
    ];
  }
}
