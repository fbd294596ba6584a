/*
 * Shows a paged list of forms with a filter on their state, and starts what can be done with a
 * row. `ListPage` holds the filter and fetches through `FormsService`; filter changes,
 * announcements and deletions all end in a new load by it. Adding, editing and copying go to
 * modals opened by address, which hand nothing back here, so their effect comes in through
 * `ModalCommunication`. Toggling is the exception: it changes the row in place.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Grid } from '@app/core/constants/limits';
import { BulkOperationType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { PnDatePipe, PnTimePipe } from '@app/shared/pipes/date.pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { TABLE } from '@app/shared/table/table';
import { formLink } from '../form-link';
import { FormsService } from '../forms.service';
import type { FormListItem, FormsListFilter } from '../records/form-records';
import { SubmissionsFilter } from '../records/submission-records';
import { SubmissionsExportService } from '../submissions/submissions-export.service';
import { FormLinkDialogComponent } from './form-link-dialog.component';

/**
 * `textKey` is both the label to translate and the value that the filter hands back, so each must
 * stay unique. `IsShared: null` asks for forms of either state.
 */
const STATUSES = [
  { textKey: 'common.all', IsShared: null },
  { textKey: 'forms.active', IsShared: true },
  { textKey: 'forms.disabled', IsShared: false },
];

/** The church service's forms. A form's submissions show in its place, and it keeps its state meanwhile. */
@Component({
  imports: [
    FabBtnDirective,
    FormsModule,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    NgTemplateOutlet,
    PnDatePipe,
    PnTimePipe,
    RouterOutlet,
    RowMenuButtonComponent,
    SearchComponent,
    SelectComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './list-form.component.html',
  styleUrl: './list-form.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListFormComponent {
  private readonly service = inject(FormsService);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);
  private readonly exports = inject(SubmissionsExportService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /**
   * The starting filter sets no limit on text or state. `Page` counts from 1 here.
   */
  readonly list = new ListPage<FormsListFilter, FormListItem>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, SearchText: '', IsShared: null },
    (filter) => this.service.listForms(filter),
  );
  protected readonly route = inject(ActivatedRoute);
  protected readonly rights = inject(PermissionService).holders;
  /**
   * The key goes out as `Key` and only the label is translated, so `isSharedFilterChanged` can
   * find the status again in whatever language is shown.
   */
  protected readonly statuses = STATUSES.map(({ textKey }) => ({ Key: textKey, Value: this.translate.instant(textKey) }));
  protected status = STATUSES[0].textKey;

  constructor() {
    this.list.load();
    // Without this, a form added or changed in a modal would not show up until the next load.
    this.list.reloadOn(inject(ModalCommunication).formChangedAnnounced$);
  }

  isSharedFilterChanged(status: string): void {
    this.status = status;
    // Goes back to the first page, since the current page number may not exist in the newly
    // filtered list. `??` matters: "forms.disabled" finds false, which must stay false, while an
    // unknown key finds undefined and becomes null, the same as all.
    this.list.loadFirstPage({ IsShared: STATUSES.find(({ textKey }) => textKey === status)?.IsShared ?? null });
  }

  addNewForm(): void {
    this.modals.openModal(Actions.Core.Forms.addNewFormUrl);
  }

  editForm({ Id }: FormListItem): void {
    this.modals.openModal(`FormsBuilder/Edit?id=${Id}`);
  }

  copyForm({ Id }: FormListItem): void {
    this.modals.openModal(`FormsBuilder/Copy?id=${Id}`);
  }

  toggleIsFormShared(row: FormListItem): void {
    // The row flips in the callback of the save and not before, so it keeps its old state while
    // the request runs. The list isn't loaded again, so under a state filter the row stays in view
    // after it flips.
    this.requests.save(this.service.toggleIsFormShared(row.Id), () => (row.IsShared = !row.IsShared));
  }

  deleteForm({ Id }: FormListItem): void {
    // Only `Total` of the reply is used, so a page of one row is enough. The filter is `All` so
    // that linked and unlinked submissions both count.
    const all = { FormId: Id, Page: 1, PageSize: 1, SubmissionsFilter: SubmissionsFilter.All };
    this.requests.ask(this.service.listSubmissions(all), ({ Total: count }) => {
      // The question is put together as HTML. With 12 submissions a paragraph with that count
      // follows it; with 0 the paragraph is left out.
      const answers = count ? `<p>${this.translate.instant('forms.responsesCount', { count })}</p>` : '';
      this.requests.confirmAndSave(
        { msg: this.translate.instant('forms.deleteFormConfirmMsg') + answers },
        () => this.service.deleteForm(Id),
        () => this.list.load(),
      );
    });
  }

  viewSubmissions({ Id }: FormListItem): void {
    // For form 12 this adds "/12" to the address of the forms page, which the child route `:id`
    // takes up.
    void this.navigation.navigate(`${Actions.Core.Forms.formsPageUrl}/${Id}`);
  }

  viewForm({ FromIdEncrypted }: FormListItem): void {
    // The link is built from `FromIdEncrypted`, not from the plain `Id` that the other actions
    // use.
    this.navigation.openUrlInBrowser(formLink(this.globals.currentUserSettingsVm?.FullDomainName, FromIdEncrypted));
  }

  openFormLinkDialog(row: FormListItem): void {
    this.dialogs.openDialog(FormLinkDialogComponent, row, 'md');
  }

  exportAll({ Id: FormId }: FormListItem): void {
    // Exports without a choice of rows: `SelectAll` is set, the list of ids is empty and the
    // filter takes linked and unlinked submissions alike. The outcome isn't awaited here.
    void this.exports.export({
      FormId,
      OperationType: BulkOperationType.Export,
      Page: -1,
      PageSize: -1,
      SelectAll: true,
      SelectedOrExcludedIds: [],
      SubmissionsFilter: SubmissionsFilter.All,
    });
  }
}
