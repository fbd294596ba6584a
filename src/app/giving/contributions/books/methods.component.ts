import { ChangeDetectionStrategy, Component } from '@angular/core';
import { map } from 'rxjs';
import { ReportCellDirective } from '@app/shared/report-page/report-cell.directive';
import { ReportPageComponent } from '@app/shared/report-page/report-page.component';
import { type ContributionMethodDto, type SearchFilter } from '../records/bookkeeping';
import { BookBarComponent } from './book-bar.component';
import { BookPage } from './book-page';
import { ManageMethodComponent } from './manage-method.component';
import { RowMenuComponent, type RowMenuItem } from './row-menu.component';

type Method = ContributionMethodDto;

@Component({
  imports: [BookBarComponent, ReportCellDirective, ReportPageComponent, RowMenuComponent],
  template: `<pn-report-page [list]="list" [columns]="columns">
    <pn-book-bar
      [addKey]="rights.add ? 'contributions.addMethod' : ''"
      (find)="list.loadFirstPage({ SearchText: $event })"
      (add)="editMethod(0)"
    />
    <ng-template pnReportCell="Name" let-method>
      <button type="button" class="btn-link" (click)="navigateToContributions('methodId', method.Id)">
        <bdi>{{ method.Name }}</bdi>
      </button>
    </ng-template>
    <ng-template pnReportCell="Actions" let-method
      ><pn-row-menu [name]="method.Name" [row]="method" [menuOf]="menuOf"
    /></ng-template>
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MethodsComponent extends BookPage<Method> {
  protected readonly columns = [{ field: 'Name', headerKey: 'common.name' }, { field: 'Actions' }];

  constructor() {
    super('MethodsComponent');
  }

  protected readonly menuOf = ({ Id, IsSystem }: Method): RowMenuItem[] => [
    { key: 'common.Edit', isShown: this.rights.edit && !IsSystem, run: () => this.editMethod(Id) },
    { key: 'common.Delete', isShown: this.rights.delete && !IsSystem, isDanger: true, run: () => this.deleteMethod(Id) },
  ];

  protected ask(filter: SearchFilter) {
    return this.service
      .listMethods(filter)
      .pipe(map((answer) => answer && { ...answer, Data: answer.Data.map((row) => row.Model) }));
  }

  protected editMethod(id: number): void {
    this.openDialog(ManageMethodComponent, id);
  }

  private deleteMethod(PaymentMethodIdToDelete: number): void {
    const others = this.list.dataSource!.Data.filter(({ Id }) => Id !== PaymentMethodIdToDelete);
    this.deleteAndMove({
      msgKey: 'contributions.deleteMethodConfirmMsg',
      targets: others.map(({ Id, Name }) => ({ Key: Id, Value: Name })),
      targetId: others.find((method) => method.IsSystem)?.Id ?? null,
      remove: (PaymentMethodIdToMoveTo) => this.service.deleteMethod({ PaymentMethodIdToDelete, PaymentMethodIdToMoveTo }),
    });
  }
}
