/*
 * Shows contribution batches as a report whose rows lead to their contributions and carry a menu
 * for editing or emptying the batch. The columns are plain descriptions that the report page
 * draws, with functions for values found deeper in the row. Emptying asks for confirmation with
 * the figures shown and loads the list again afterwards.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import { TranslateService } from '@app/core/translate/translate.service';
import { type ReportColumn, type RowMenuEntry } from '@app/shared/report-page/report-column';
import { ReportPageComponent } from '@app/shared/report-page/report-page.component';
import { type BatchRow, type SearchFilter } from '../records/bookkeeping';
import { BookPage } from './book-page';

@Component({
  imports: [ReportPageComponent],
  template: `<pn-report-page idPropName="Number" [list]="list" [columns]="columns" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BatchesComponent extends BookPage<BatchRow> {
  protected readonly columns: ReportColumn<BatchRow>[] = [
    {
      field: 'Number',
      headerKey: 'contributions.batches.batchNumber',
      // The column shows the batch number, but the contributions are filtered by the batch's id.
      open: (row) => this.navigateToContributions('batchId', row.Model.Id),
    },
    { field: 'Name', headerKey: 'common.nameOfThing', text: (row) => row.Model.Name, skipsEmpty: true },
    { field: 'Date', headerKey: 'common.Date', text: (row) => row.Model.Date, isDate: true },
    { field: 'ContributionsCount', headerKey: 'contributions.contributions', wideOnly: true },
    { field: 'Total', headerKey: 'contributions.total', text: (row) => row.ContributionsSummary.TotalAmount },
    { field: 'Actions', menu: (row) => this.menuOf(row) },
  ];

  private readonly translate = inject(TranslateService);

  constructor() {
    super();
    // Loads again when a change of funds is announced, as the list may then be out of date.
    this.list.reloadOn(this.hub.fundsChangedAnnounced$);
  }

  protected ask(filter: SearchFilter) {
    return this.service.listBatches(filter);
  }

  private menuOf(batch: BatchRow): RowMenuEntry[] {
    const edit = {
      textKey: 'common.Edit',
      run: () => this.modals.openModal(`${Actions.Core.Contributions.manageBatchUrl}/${batch.Model.Id}`),
    };
    const empty = {
      textKey: 'contributions.deleteAllContributions',
      isDanger: true,
      run: () => this.deleteBatchContributions(batch),
    };
    // Each entry depends on its own right. A batch with 0 contributions offers no deletion even to
    // someone who may delete, so the menu can be empty.
    return [...(this.rights.edit ? [edit] : []), ...(this.rights.delete && batch.ContributionsCount ? [empty] : [])];
  }

  private deleteBatchContributions({ Model, ContributionsCount, ContributionsSummary: shown }: BatchRow): void {
    // Starts each figure on a new line of the question, as a translated label with its value.
    const line = (key: string, value: unknown) =>
      `<br>${this.translate.instantHtml('common.labelled', { label: this.translate.instant(key), value })}`;
    const question = this.translate.instant('contributions.deleteAllContributionsConfirmMsg');
    const figures = line('contributions.contributions', ContributionsCount) + line('contributions.total', shown.TotalAmount);
    // The summary the user saw is sent along with the batch id. The list is loaded after a refusal
    // too, so the next attempt starts from the figures as they are then.
    this.requests.confirmAndSave(
      { msg: question + figures },
      () => this.service.deleteBatchContributions(Model.Id, shown),
      () => this.load(),
      { notSaved: () => this.load() },
    );
  }
}
