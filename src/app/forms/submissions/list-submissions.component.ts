/*
 * Lists the submissions of the form named in the route, with search, sorting, row actions and
 * statistics. Filter changes go through loadAnew(), which drops the selection and starts at the
 * first page, while changes to the submissions themselves go through reload(). The list component
 * holds the current filter, and both the statistics and the form's name are taken from it. The
 * page also works with the surrounding list of forms, reading the name there and reloading it when
 * the number of submissions may have changed.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Grid } from '@app/core/constants/limits';
import { SortDirection } from '@app/core/enums/church.enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { LinkMemberDialogData } from '@app/people';
import { LinkMemberWithUserEntryComponent } from '@app/people/screens';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { SearchPanelButtonComponent } from '@app/shared/filter-menu/search-panel-button.component';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnDateTimePipe } from '@app/shared/pipes/date.pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE } from '@app/shared/table/table';
import { TableComponent } from '@app/shared/table/table.component';
import { FormsService } from '../forms.service';
import { ListFormComponent } from '../list/list-form.component';
import { FormFieldDto } from '../records/form-records';
import { SubmissionListItem, SubmissionsFilter, SubmissionsGridFilter } from '../records/submission-records';
import { SubmissionsStatisticsDialogComponent } from '../statistics/submissions-statistics-dialog.component';
import { SubmissionActions } from '../submission/submission-actions';
import { SubmissionDetailsModalService } from '../submission/submission-details-modal.service';
import { SubmissionsBulkActionsComponent } from './submissions-bulk-actions.component';
import { SubmissionsSearchComponent } from './submissions-search.component';

/** One form's submissions, in the place of the list of forms. */
@Component({
  imports: [
    MainButtonDirective,
    FormsModule,
    IconComponent,
    MatMenuModule,
    MemberInfoComponent,
    MobileActionDirective,
    NgTemplateOutlet,
    PageHeaderComponent,
    PersonLinkComponent,
    PnDateTimePipe,
    RowMenuButtonComponent,
    SearchPanelButtonComponent,
    SelectComponent,
    SelectionCountComponent,
    SubmissionsBulkActionsComponent,
    SubmissionsSearchComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './list-submissions.component.html',
  styleUrl: './list-submissions.component.scss',
  providers: [SubmissionActions],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListSubmissionsComponent extends BaseComponent {
  private readonly service = inject(FormsService);
  /**
   * Injected from the surrounding page, so this component can be created only beneath
   * ListFormComponent.
   */
  private readonly formsPage = inject(ListFormComponent);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly details = inject(SubmissionDetailsModalService);
  private readonly navigation = inject(PnNavigation);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  /**
   * Undefined until the view exists, and the first route parameters may arrive earlier. That is
   * why the shared helpers use optional calls on it.
   */
  @ViewChild(TableComponent) private readonly table?: TableComponent;
  @ViewChild(SubmissionsSearchComponent) private readonly search?: SubmissionsSearchComponent;

  protected readonly rights = inject(PermissionService).holders;
  protected readonly actions = inject(SubmissionActions);
  /**
   * Must stay above the list, whose starting filter reads it: fields are initialized from top to
   * bottom.
   */
  protected readonly defaultSort = { Member: 'CreateDate', SortDirection: SortDirection.Descending };
  /**
   * Each name serves twice, as the member of SubmissionsFilter and as the end of the translation
   * key: 'Linked' leads to 'forms.filter.Linked'. A new state therefore needs both.
   */
  protected readonly linkStates = (['All', 'Linked', 'NotLinked'] as const).map((name) => ({
    Key: SubmissionsFilter[name],
    Value: this.translate.instant(`forms.filter.${name}`),
  }));
  /**
   * Undefined formFields means that the form's search fields have yet to be fetched, which differs
   * from a form that has an empty list of them.
   */
  readonly model = { canEditSubmission: false, isAdvancedSearch: false, formFields: undefined as FormFieldDto[] | undefined };
  /**
   * The right to edit comes with each page of results, so it is taken from the answer on every
   * load and combined with the person's own rights by mayEdit().
   */
  readonly list = new ListPage<SubmissionsGridFilter, SubmissionListItem>(
    inject(DestroyRef),
    {
      FormId: 0,
      Page: 1,
      PageSize: Grid.defaultPageSizeGridDesktop,
      SubmissionsFilter: SubmissionsFilter.All,
      Sort: this.defaultSort,
    },
    (filter) =>
      this.service
        .listSubmissions(filter)
        .pipe(tap((page) => (this.model.canEditSubmission = this.actions.mayEdit(page?.CanEditEntries)))),
  );

  constructor() {
    super();
    const hub = inject(ModalCommunication);
    // The router keeps this component when only the id changes, so what belonged to the former
    // form is reset here. The controls are cleared before their filter is read, or old criteria
    // would go along to the new form. On the first run there may be no search panel, and spreading
    // undefined then adds nothing.
    this.requests.listen(inject(ActivatedRoute).params, (params) => {
      this.model.formFields = undefined;
      this.search?.clear();
      this.loadAnew({ ...this.search?.getFilter(), FormId: Number(params['id']) });
    });
    this.requests.listen(hub.submissionChangedAnnounced$, () => this.reloadBothLists());
    // A partial profile update leaves this list as it is; only one that covered all the differing
    // fields loads it again.
    this.requests.listen(hub.submissionProfileUpdated$, ({ isAllFieldsUpdated }) => isAllFieldsUpdated && this.list.load());
  }

  /**
   * Looked up among the forms now loaded in the surrounding list, so it is empty while that list
   * loads or when the form is not among its rows.
   */
  protected get formName(): string {
    return this.formsPage.list.dataSource?.Data.find(({ Id }) => Id === this.list.filter.FormId)?.Name ?? '';
  }

  filterChange(state: SubmissionsFilter): void {
    this.loadAnew({ SubmissionsFilter: state });
  }

  /**
   * Needs the search panel to be in the view, since it reads the criteria straight from it.
   */
  filter(): void {
    this.loadAnew(this.search!.getFilter());
  }

  resetSearch(): void {
    this.search!.clear();
    // Set directly on the filter because the search panel knows nothing of the link state. The
    // call below then brings both resets into one load.
    this.list.filter.SubmissionsFilter = SubmissionsFilter.All;
    this.filter();
  }

  /**
   * Hiding the panel calls for the fields as well, but that costs no request once they are there.
   */
  showHideAdvancedSearch(): void {
    this.model.isAdvancedSearch = !this.model.isAdvancedSearch;
    this.loadSearchFields();
  }

  loadSearchFields(): void {
    // Fetched once for each form: the route listener sets the fields back to undefined when
    // another form is opened.
    if (this.model.formFields) return;
    this.requests.load(
      this.service.initializeFormAdvancedSearch(this.list.filter.FormId),
      (fields) => (this.model.formFields = fields),
    );
  }

  openStatistics(): void {
    // The filter is the one the list uses, so the statistics cover the same submissions. An empty
    // answer opens no dialog.
    this.requests.ask(this.service.listFormStatistics(this.list.filter), (statistics) => {
      if (statistics) this.dialogs.openDialog(SubmissionsStatisticsDialogComponent, statistics, 'lg');
    });
  }

  viewSubmissionDetails({ Id }: SubmissionListItem, isView: boolean): void {
    // The loaded rows go along with the chosen id; before the first page has arrived that is an
    // empty list.
    this.details.openDialog({ responseId: Id, submissionsList: this.list.dataSource?.Data ?? [], isView });
  }

  deleteResponse({ Id }: SubmissionListItem): void {
    this.actions.delete(Id, () => this.reloadBothLists());
  }

  linkWithTheMatchedMember({ Id, MemberId }: SubmissionListItem): void {
    // Used for success and for refusal alike, because a link that could not be made suggests that
    // the row shown is out of date.
    const reload = () => this.list.load();
    this.requests.save(this.service.linkUserEntryMember({ FormUserEntryId: Id, MemberId }), reload, { notSaved: reload });
  }

  openlinkWithMemberModal({ Id }: SubmissionListItem): void {
    const data: LinkMemberDialogData = {
      titleMsgKey: 'forms.linkWith',
      actionMsgKey: 'forms.connect',
      // The dialog supplies just the member; the submission's id is bound here, so the dialog need
      // not know what it links.
      service: (MemberId) => this.service.linkUserEntryMember({ FormUserEntryId: Id, MemberId }),
    };
    // Reloads however the dialog was closed, even when nothing was linked, and that clears the
    // selection too.
    this.requests.listen(this.dialogs.openDialog(LinkMemberWithUserEntryComponent, data, 'md').afterClosed(), () =>
      this.reload(),
    );
  }

  unlinkResponse({ Id, Responder }: SubmissionListItem): void {
    this.actions.unlink(Id, Responder, () => this.reload());
  }

  /**
   * The navigation's promise is deliberately not awaited, as nothing here depends on its result.
   */
  backToFormsPage(): void {
    void this.navigation.navigate('/FormsList');
  }

  /** The list of forms shows how many submissions there are. */
  protected reloadBothLists(): void {
    this.reload();
    this.formsPage.list.load();
  }

  /**
   * The selection goes first because a selected row may be missing from the new list, and a bulk
   * action would still include it.
   */
  private reload(): void {
    this.table?.clearSelection();
    this.list.load();
  }

  /**
   * A selection made under the old filter must not survive: select-all with a few exceptions would
   * suddenly stand for the rows of the new filter. The change holds just the parts of the filter
   * that differ.
   */
  private loadAnew(change: Partial<SubmissionsGridFilter>): void {
    this.table?.clearSelection();
    this.list.loadFirstPage(change);
  }
}
