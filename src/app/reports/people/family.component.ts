import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ListPage } from '@app/shared/list-page/list-page';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ReportService } from '../shared/report.service';
import { FIRST_PAGE } from '../shared/report-defaults';
import { FamilyManager } from './family.manager';
import { ALL_FAMILIES, FamilyFilterComponent } from './family-filter.component';
import { FamilyMemberComponent } from './family-member.component';
import type { FamilyFilterDto, FamilyVm } from './people-records';

/** The families, each with its people. */
@Component({
  imports: [FamilyFilterComponent, FamilyMemberComponent, REPORT_PAGE],
  templateUrl: './family.component.html',
  styleUrl: './family.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FamilyComponent implements OnInit {
  protected readonly service = inject(ReportService);
  protected readonly list = new ListPage<FamilyFilterDto, FamilyVm>(
    inject(DestroyRef),
    { ...FIRST_PAGE, ...ALL_FAMILIES },
    (filter) => this.service.listFamilies(filter),
  );
  protected readonly columns: ReportColumn<FamilyVm>[] = [
    {
      field: 'PrimaryMemberName',
      headerKey: 'family.PrimaryMemberName',
      text: ({ PrimaryMemberViewModel }) => PrimaryMemberViewModel.MemberName,
    },
    { field: 'FamilyMembersList', headerKey: 'common.family' },
    { field: 'Actions', menu: (family) => this.manager.menuOf(family) },
  ];
  protected readonly cardColumns: ReportColumn<FamilyVm>[] = [{ field: 'Everybody', headerKey: 'common.family' }];
  /** So many of the others have room in a row of the table. */
  protected readonly inRow = 4;
  private readonly manager = new FamilyManager(inject(DestroyRef), () => this.list.load());
  private readonly hub = inject(ModalCommunication);

  ngOnInit(): void {
    this.list.load();
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
    this.manager.loadSetUp();
  }
}
