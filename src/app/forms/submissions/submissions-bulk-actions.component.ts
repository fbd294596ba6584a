/*
 * Turns the table's selection into bulk requests for export, group changes, adding people and
 * deletion. Each action starts with createAction(), which freezes filter and selection into one
 * request, and all but the export go through send(). A refused request has its confirmed number
 * renewed and the list loaded again, so the user can decide on current figures. The parent learns
 * through the outputs when to clear the selection or refresh its lists.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { SendByDirective } from '@app/communication';
import { isAccepted } from '@app/core/data/json-action-result';
import { BulkOperationType } from '@app/core/enums/lists.enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { AddRemoveToGroupsDialogData, GroupsOperationType } from '@app/people';
import { AddRemoveToGroupsComponent } from '@app/people/screens';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { CHANNELS } from '@app/shared/dialogs/message-channels';
import { IconComponent } from '@app/shared/icon/icon.component';
import { BulkOperationService, confirmAnew } from '@app/shared/list-page/bulk-operation.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import type { TableComponent } from '@app/shared/table/table.component';
import { FormsService } from '../forms.service';
import { SubmissionListItem, SubmissionsGridFilter } from '../records/submission-records';
import { SubmissionsExportService } from './submissions-export.service';

/** What is done with the selected submissions; with none selected, the export of all that the filter finds. */
@Component({
  selector: 'pn-submissions-bulk-actions',
  imports: [BulkButtonComponent, ExportButtonComponent, IconComponent, MatMenuModule, SendByDirective, TranslatePipe],
  templateUrl: './submissions-bulk-actions.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SubmissionsBulkActionsComponent {
  @Input({ required: true }) list!: ListPage<SubmissionsGridFilter, SubmissionListItem>;
  /**
   * Only the selected rows are read, so the parent may pass anything that has them.
   */
  @Input({ required: true }) table!: Pick<TableComponent, 'selectedRows'>;
  /** The selection has served its purpose. */
  @Output() readonly done = new EventEmitter<void>();
  @Output() readonly deleted = new EventEmitter<void>();

  protected readonly service = inject(FormsService);
  protected readonly rights = inject(PermissionService).holders;
  protected readonly channels = CHANNELS;
  protected readonly groupOperations = GroupsOperationType;
  private readonly bulk = inject(BulkOperationService);
  private readonly exports = inject(SubmissionsExportService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /**
   * Describes the action by what the list was loaded with, not by a search still being typed. The
   * ids are made numbers for the server, and a caller that needs real paging sets it over the -1
   * values.
   */
  createAction(operation: BulkOperationType, options: unknown = null): SubmissionsGridFilter {
    const request = this.bulk.describe(this.list.listedBy, this.table.selectedRows, operation, options);
    return { ...request, SelectedOrExcludedIds: request.SelectedOrExcludedIds.map(Number), Page: -1, PageSize: -1 };
  }

  async exportAll(): Promise<void> {
    // When the export dialog is cancelled the selection stays, so the user can try again.
    if (await this.exports.export(this.createAction(BulkOperationType.Export))) this.done.emit();
  }

  openAddPersonModal(): void {
    const request = this.createAction(BulkOperationType.AddBulk);
    const { selectedCount } = this.list;
    this.openGroupsDialog(
      {
        headerTransKey: 'eventBookingPage.AddPeople',
        isGroupsNotRequired: true,
        // A getter, because a refused send may renew the confirmed number on this same request
        // while the dialog is open. Until there is one, the count from the moment of opening is
        // used.
        get countOfFilterMembers() {
          return request.ConfirmedCount ?? selectedCount;
        },
        // Groups are optional here. Ids 3 and 8 are sent as groupsIds '3,8', while no ids at all
        // send null instead of an empty text.
        service: (ids) => this.send(request, ids.length ? { groupsIds: ids.join() } : null),
      },
      () => this.list.load(),
    );
  }

  /**
   * The dialog opens only after the connected people have been counted, since it shows that
   * number. If a send is refused with another confirmed number, the people are counted again under
   * it.
   */
  addRemoveToGroups(kind: GroupsOperationType): void {
    const request = this.createAction(BulkOperationType.AddOrRemoveToGroups);
    const data: AddRemoveToGroupsDialogData = {
      operationType: kind,
      countOfFilterMembers: 0,
      service: (ids) => {
        // A copy is sent so that a renewed number lands there first. The shared request takes it
        // over only when the new count of people has arrived, which keeps the two figures in step.
        const sent = { ...request };
        const answer = this.send(sent, { data: { groupsIds: ids.join(), manageOptions: kind } });
        return answer.pipe(tap(() => sent.ConfirmedCount === request.ConfirmedCount || count(sent)));
      },
    };
    // The dialog tells how many people it concerns, so a new number of submissions holds once these are counted.
    const count = (submissions: SubmissionsGridFilter, counted = () => {}) =>
      this.requests.save(
        this.send({ ...submissions, OperationType: BulkOperationType.ConnectedMembersCount }),
        ({ ResultData }) => {
          data.countOfFilterMembers = ResultData;
          request.ConfirmedCount = submissions.ConfirmedCount;
          counted();
        },
        { alongside: true },
      );
    count(request, () => this.openGroupsDialog(data));
  }

  bulkDeleteSubmissions(): void {
    const request = this.createAction(BulkOperationType.DeleteSubmissions);
    // With select-all these ids are the exceptions, without it they are the submissions to delete.
    const listed = request.SelectedOrExcludedIds!.length;
    if (!request.SelectAll) return this.confirmDeletion(request, listed);
    // More may have come in since the list was drawn.
    this.requests.ask(this.service.listSubmissions({ ...request, Page: 1, PageSize: 1 }), ({ Total }) =>
      this.confirmDeletion({ ...request, ConfirmedCount: Total - listed }, Total - listed),
    );
  }

  private confirmDeletion(request: SubmissionsGridFilter, count: number): void {
    this.requests.confirmAndSave(
      { msg: this.translate.instantHtml('member.confirmBulkDeleteSubmissions', { count, isMultiple: count > 1 }) },
      () => this.send(request),
      () => this.deleted.emit(),
    );
  }

  /**
   * Returns a request that starts on subscription. The spread sends a copy, while the renewed
   * confirmation is written to the caller's own object, so a second attempt with that object
   * carries the new number.
   */
  private send(request: SubmissionsGridFilter, options: unknown = null) {
    const ExtraInfo = options === null ? null : JSON.stringify(options);
    return this.service.bulkActions({ ...request, ExtraInfo }).pipe(
      tap((answer) => {
        if (isAccepted(answer)) return;
        // The usual reason for a refusal is that the list is no longer what the screen shows.
        confirmAnew(request, answer);
        this.list.load();
      }),
    );
  }

  private openGroupsDialog(data: AddRemoveToGroupsDialogData, performed?: () => void): void {
    this.requests.listen(this.dialogs.openDialog(AddRemoveToGroupsComponent, data, 'md').afterClosed(), (answer) => {
      // Emitted on every close, cancelled or not, and before the follow-up, so the selection is
      // dropped even when nothing was done. The follow-up runs only for an answer with a Type.
      this.done.emit();
      if (answer?.Type) performed?.();
    });
  }
}
