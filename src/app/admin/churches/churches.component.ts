import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions, AppURLs } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Grid } from '@app/core/constants/limits';
import { SortDirection } from '@app/core/enums/enums';
import { MenuService } from '@app/core/menu/menu.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { isTextFilteredOut } from '@app/core/utilities/spelling.utility';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { TABLE } from '@app/shared/table/table';
import type { GridDataSource } from '@app/shared/table/table-records';
import { deletionQuestion } from '../deletion-question';
import type { DioceseChurchDto, DioceseChurches } from '../records/church';
import { ChurchesActions } from './churches.actions';
import { selectChurches } from './churches.store';

/** The churches of a diocese. */
@Component({
  imports: [
    FabBtnDirective,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    MatTooltip,
    NgTemplateOutlet,
    SearchComponent,
    SrcDirective,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './churches.component.html',
  styleUrl: './churches.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChurchesComponent extends BaseComponent implements OnInit {
  protected readonly model = {
    data: null as DioceseChurches | null,
    displayedData: null as GridDataSource<DioceseChurchDto> | null,
    searchText: '',
    canAddChurchService: !!inject(MenuService).manageUserChurchServiceInfo?.CanAddChurchService,
    defaultSort: { Member: 'ChurchServiceName', SortDirection: SortDirection.Ascending },
    pageSize: Grid.defaultPageSizeGridDesktop,
  };

  private readonly store = inject(Store);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogService);
  private readonly hub = inject(ModalCommunication);
  private readonly texts = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    const listChurches = () => this.store.dispatch(ChurchesActions.fetch());
    listChurches();
    this.requests.listen(this.hub.usersChangedAnnounced$, listChurches);
    this.requests.listen(this.store.select(selectChurches), ({ list }) => {
      this.model.data = list;
      this.searchFilter(this.model.searchText);
    });
  }

  protected searchFilter(text: string): void {
    const { model } = this;
    const startsOver = text !== model.searchText;
    model.searchText = text;
    const Data = model.data?.Data?.filter((church) => !isTextFilteredOut(church.ChurchServiceName, text?.trim()));
    model.displayedData = Data ? { Data, Total: Data.length, ServerPaging: false, startsOver } : null;
  }

  /** "0" is a new church. */
  protected editChurch(scrambledId: string): void {
    this.modals.openModal(`${AppURLs.CoreUrls.ManageChurchUrl}/${scrambledId}`);
  }

  protected addUserToChurch(id: number): void {
    this.modals.openModal(`${Actions.Account.Users.newUserUrl}?${QueryStrings.churchId}=${id}`);
  }

  protected deleteChurch({ ChurchServiceIdScrambled, ChurchServiceName, PeopleCount }: DioceseChurchDto): void {
    const question = deletionQuestion(this.texts, 'services.deleteChurchConfirmMessage', ChurchServiceName, PeopleCount);
    this.dialogs.openDefaultConfirmMsg(question, (isConfirmed) => {
      if (isConfirmed) this.store.dispatch(ChurchesActions.delete({ payload: ChurchServiceIdScrambled }));
    });
  }

  protected getTooltipFormat(admins: string | null): string {
    return (admins ?? '').replaceAll(', ', '\n');
  }
}
