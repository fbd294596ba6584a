import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { delay, of } from 'rxjs';
import { SortDirection } from '@app/core/enums/enums';
import { IconComponent } from '../../icon/icon.component';
import { ListFilter, ListPage } from '../../list-page/list-page';
import { sortRows } from '../../table/sort-rows';
import { TABLE } from '../../table/table';
import { GridDataSource } from '../../table/table-records';

interface Person {
  Id: number;
  FullName: string;
  Email: string;
  Visits: number;
}

const NAMES = ['Mariam Girgis', 'Daniel Okafor', 'مينا عادل', 'Sofia Lindqvist', 'Lucas Pereira', 'Hannah Weiss', 'Elias Haddad'];

const people: Person[] = Array.from({ length: 5000 }, (_, at) => ({
  Id: at + 1,
  FullName: `${NAMES[at % NAMES.length]} ${at + 1}`,
  Email: `person${at + 1}@example.org`,
  Visits: (at * 37) % 52,
}));

/** Answers as the service does: the asked page in the asked order. */
function askForPeople({ Page, PageSize, Sort }: ListFilter) {
  const direction = Sort?.SortDirection === SortDirection.Descending ? 'desc' : 'asc';
  const sorted = Sort ? sortRows([...people], { active: Sort.Member, direction }) : people;
  const answer: GridDataSource<Person> = {
    Data: sorted.slice((Page - 1) * PageSize, Page * PageSize),
    Total: people.length,
    ServerPaging: true,
  };
  return of(answer).pipe(delay(200));
}

@Component({
  imports: [IconComponent, TABLE],
  template: `
    <section class="mb-5">
      <h2>Paged by the service, with a selection</h2>
      <p>{{ list.selectedCount }} selected</p>
      <pn-table
        class="pn-mobile-header-selection"
        idPropName="Id"
        customizableStoragekey="gallery"
        [allowSelection]="true"
        [allowSelectionInMobileAlso]="true"
        [dataSource]="list.dataSource"
        [pageSize]="list.filter.PageSize"
        [pageIndex]="list.filter.Page"
        (page)="list.pageChanged($event)"
        (sort)="list.sortChanged($event)"
        (selection)="list.selectionChanged($event)"
      >
        <button toolbar type="button" class="icon-button" aria-label="Export"><pn-icon icon="arrow-alt-to-bottom" /></button>
        <pn-table-column field="FullName" viewMode="desktop" menuHeaderKey="common.name" [allowSorting]="true">
          <ng-template pnTemplateHeader>Name</ng-template>
          <ng-template pnTemplateCell let-person="element">{{ person.FullName }}</ng-template>
        </pn-table-column>
        <pn-table-column
          field="Email"
          viewMode="desktop"
          menuHeaderKey="common.Email"
          [allowSorting]="true"
          [isCustomizable]="true"
        >
          <ng-template pnTemplateHeader>Email</ng-template>
          <ng-template pnTemplateCell let-person="element">{{ person.Email }}</ng-template>
        </pn-table-column>
        <pn-table-column field="Visits" viewMode="desktop" [allowSorting]="true">
          <ng-template pnTemplateHeader [class]="'text-end'">Visits</ng-template>
          <ng-template pnTemplateCell [class]="'text-end'" let-person="element">{{ person.Visits }}</ng-template>
        </pn-table-column>
        <pn-table-column field="mobileView" viewMode="mobile">
          <ng-template pnTemplateCell let-person="element">
            <strong class="d-block">{{ person.FullName }}</strong>
            <small>{{ person.Email }}, {{ person.Visits }} visits</small>
          </ng-template>
        </pn-table-column>
      </pn-table>
    </section>

    <section class="mb-5">
      <h2>All {{ everyone.Total }} rows here, with a sum</h2>
      <pn-table idPropName="Id" [dataSource]="everyone" [pageSize]="10" [displayFooter]="true" [ignoreHeight]="true">
        <pn-table-column field="FullName" [allowSorting]="true">
          <ng-template pnTemplateHeader>Name</ng-template>
          <ng-template pnTemplateCell let-person="element">{{ person.FullName }}</ng-template>
          <ng-template pnTemplateFooter>Sum</ng-template>
        </pn-table-column>
        <pn-table-column field="Visits" [allowSorting]="true">
          <ng-template pnTemplateHeader [class]="'text-end'">Visits</ng-template>
          <ng-template pnTemplateCell [class]="'text-end'" let-person="element">{{ person.Visits }}</ng-template>
          <ng-template pnTemplateFooter [class]="'text-end'">{{ visits }}</ng-template>
        </pn-table-column>
      </pn-table>
    </section>

    <section class="mb-5">
      <h2>More columns than fit, the first one fixed</h2>
      <pn-table idPropName="Id" [dataSource]="few" [hidePager]="true" [ignoreHeight]="true" [hideLastRowBorder]="true">
        <pn-table-column field="FullName" [sticky]="true">
          <ng-template pnTemplateHeader>Name</ng-template>
          <ng-template pnTemplateCell let-person="element">{{ person.FullName }}</ng-template>
        </pn-table-column>
        @for (week of weeks; track week) {
          <pn-table-column [field]="'week' + week">
            <ng-template pnTemplateHeader>Week {{ week }}</ng-template>
            <ng-template pnTemplateCell let-person="element">{{ (person.Id + week) % 3 ? 'Present' : 'Absent' }}</ng-template>
          </pn-table-column>
        }
      </pn-table>
    </section>

    <section>
      <h2>No result</h2>
      <pn-table idPropName="Id" [dataSource]="nobody" />
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TableGallery {
  readonly list = new ListPage<ListFilter, Person>(inject(DestroyRef), { Page: 1, PageSize: 20 }, askForPeople);
  readonly everyone: GridDataSource<Person> = { Data: people, Total: people.length, ServerPaging: false };
  readonly few: GridDataSource<Person> = { Data: people.slice(0, 3), Total: 3, ServerPaging: false };
  readonly weeks = Array.from({ length: 26 }, (_, at) => at + 1);
  readonly nobody: GridDataSource<Person> = { Data: [], Total: 0, ServerPaging: true };
  readonly visits = people.reduce((sum, person) => sum + person.Visits, 0);

  constructor() {
    this.list.load();
  }
}
