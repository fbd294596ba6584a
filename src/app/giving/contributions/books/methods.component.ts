import { ChangeDetectionStrategy, Component } from '@angular/core';
import { map } from 'rxjs';
import { type ReportColumn, type RowMenuEntry } from '@app/shared/report-page/report-column';
import { ReportPageComponent } from '@app/shared/report-page/report-page.component';
import { type ContributionMethodDto, type SearchFilter } from '../records/bookkeeping';
import { BookBarComponent } from './book-bar.component';
import { BookPage } from './book-page';
import { ManageMethodComponent } from './manage-method.component';

type Method = ContributionMethodDto;

@Component({
  imports: [BookBarComponent, ReportPageComponent],
  template: `<pn-report-page [list]="list" [columns]="columns">
    <pn-book-bar
      [addKey]="rights.add ? 'contributions.addMethod' : ''"
      (find)="list.loadFirstPage({ SearchText: $event })"
      (add)="editMethod(0)"
    />
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MethodsComponent extends BookPage<Method> {
  protected readonly columns: ReportColumn<Method>[] = [
    { field: 'Name', headerKey: 'common.nameOfThing', open: ({ Id }) => this.navigateToContributions('methodId', Id) },
    { field: 'Actions', menu: (row) => this.menuOf(row) },
  ];

  protected ask(filter: SearchFilter) {
    return this.service
      .listMethods(filter)
      .pipe(map((answer) => answer && { ...answer, Data: (answer.Data ?? []).map((row) => row.Model) }));
  }

  protected editMethod(id: number): void {
    this.openDialog(ManageMethodComponent, id);
  }

  private menuOf({ Id, IsSystem }: Method): RowMenuEntry[] {
    return IsSystem
      ? []
      : this.editAndDelete(
          () => this.editMethod(Id),
          () => this.deleteMethod(Id),
        );
  }

  private deleteMethod(PaymentMethodIdToDelete: number): void {
    this.deleteAndMove((methods) => {
      const others = methods.filter(({ Id }) => Id !== PaymentMethodIdToDelete);
      return {
        msgKey: 'contributions.deleteMethodConfirmMsg',
        targets: others.map(({ Id, Name }) => ({ Key: Id, Value: Name })),
        targetId: others.find((method) => method.IsSystem)?.Id ?? null,
        remove: (PaymentMethodIdToMoveTo) => this.service.deleteMethod({ PaymentMethodIdToDelete, PaymentMethodIdToMoveTo }),
      };
    });
  }
}
