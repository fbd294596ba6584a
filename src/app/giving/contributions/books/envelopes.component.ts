import { ChangeDetectionStrategy, Component } from '@angular/core';
import { SortDirection } from '@app/core/enums/enums';
import { type ReportColumn } from '@app/shared/report-page/report-column';
import { ReportPageComponent } from '@app/shared/report-page/report-page.component';
import { type EnvelopeRow, type SearchFilter } from '../records/bookkeeping';
import { BookBarComponent } from './book-bar.component';
import { BookPage } from './book-page';
import { ManageEnvelopeComponent } from './manage-envelope.component';

@Component({
  imports: [BookBarComponent, ReportPageComponent],
  template: `<pn-report-page
    [list]="list"
    [columns]="columns"
    [defaultSort]="defaultSort"
    (export)="service.exportEnvelope($event)"
  >
    <pn-book-bar
      addKey="contributions.addEnvelope"
      searchKey="contributions.searchByNameOrEnvelopeNumber"
      (find)="list.loadFirstPage({ SearchText: $event })"
      (add)="addNewEnvelope()"
    />
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EnvelopesComponent extends BookPage<EnvelopeRow> {
  protected readonly defaultSort = { Member: 'EnvelopeNumber', SortDirection: SortDirection.Ascending };
  protected readonly columns: ReportColumn<EnvelopeRow>[] = [
    { field: 'EnvelopeNumber', headerKey: 'contributions.envelopeNumber', sortable: true },
    { field: 'MemberFullName', headerKey: 'common.name', personId: (row) => row.Model.MemberId },
    { field: 'Actions', menu: ({ Id }) => [{ textKey: 'common.Delete', isDanger: true, run: () => this.deleteEnvelope(Id) }] },
  ];

  constructor() {
    super();
    this.list.filter.Sort = this.defaultSort;
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
  }

  protected ask(filter: SearchFilter) {
    return this.service.listEnvelopes(filter);
  }

  protected addNewEnvelope(): void {
    this.openDialog(ManageEnvelopeComponent, null);
  }

  private deleteEnvelope(id: number): void {
    const question = { msgKey: 'contributions.deleteEnvelopeConfirmMsg', cancelKey: 'common.close', size: 'md' };
    this.requests.confirmAndSave(
      question,
      () => this.service.deleteEnvelope(id),
      () => this.load(),
    );
  }
}
