import { DestroyRef, Directive, inject, OnInit } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Grid } from '@app/core/constants/limits';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { type ReportColumn, type RowMenuEntry } from '@app/shared/report-page/report-column';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type GridDataSource } from '@app/shared/table/table-records';
import { ContributionsService } from '../contributions.service';
import { type SearchFilter } from '../records/bookkeeping';
import { showContributionsOf } from '../show-contributions';
import { type DeleteAndMove, DeleteAndMoveComponent } from './delete-and-move.component';

/** The base of the funds, methods, batches and envelopes pages. */
@Directive()
export abstract class BookPage<Row> extends BaseComponent implements OnInit {
  protected abstract readonly columns: ReportColumn<Row>[];
  protected readonly rights = inject(PermissionService).holders.contributions;
  protected readonly service = inject(ContributionsService);
  protected readonly hub = inject(ModalCommunication);
  protected readonly modals = inject(PnModalService);
  protected readonly dialogs = inject(DialogUtilityService);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly list = new ListPage<SearchFilter, Row>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, SearchText: '' },
    (filter) => this.ask(filter),
  );
  private readonly navigation = inject(PnNavigation);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.load();
  }

  protected abstract ask(filter: SearchFilter): Observable<GridDataSource<Row> | null>;

  protected load(): void {
    this.list.load();
  }

  protected navigateToContributions(key: 'batchId' | 'fundId' | 'methodId', id: number): void {
    showContributionsOf(this.navigation, key, id);
  }

  /** Edit and Delete, as far as the user may; without `remove` the row can't be deleted. */
  protected editAndDelete(edit: () => void, remove?: () => void): RowMenuEntry[] {
    return [
      ...(this.rights.edit ? [{ textKey: 'common.Edit', run: edit }] : []),
      ...(this.rights.delete && remove ? [{ textKey: 'common.Delete', isDanger: true, run: remove }] : []),
    ];
  }

  /** Loads again when the dialog closes with what it saved; the frame's close button gives a record. */
  protected openDialog(dialog: Parameters<DialogUtilityService['openDialog']>[0], data: unknown): void {
    this.requests.listen(
      this.dialogs.openDialog(dialog, data, 'md').afterClosed(),
      (saved) => saved && typeof saved !== 'object' && this.load(),
    );
  }

  /** The question is made of all rows, whatever the page shows or was searched for. */
  protected deleteAndMove(question: (rows: Row[]) => DeleteAndMove): void {
    const all = this.ask({ ...this.list.filter, Page: 1, PageSize: 1000, SearchText: '' });
    this.requests.ask(all, (answer) => answer && this.openDialog(DeleteAndMoveComponent, question(answer.Data ?? [])));
  }
}
