import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import { quietly } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { FormFieldDto, FormListItem, FormRenderVm, FormsListFilter } from './records/form-records';
import type {
  FormStatisticsVm,
  FormUserEntryDifference,
  FormUserEntryVm,
  LinkUserEntryMemberDto,
  MemberFormListItem,
  MemberFormsFilter,
  SubmissionsGridFilter,
  SubmissionsPage,
  UpdatePersonDto,
} from './records/submission-records';
import type { FormSubmitResult, FormUserEntryDto } from './records/user-entry';

type Result<Data = unknown> = Observable<JsonActionResult<Data>>;

const BULK_METHOD = 'BulkOperationsFromUserEntries';

/** Forms and their submissions. Files are fetched by `AttachmentService`, an address's lists by `FormAddressService`. */
@Injectable({ providedIn: 'root' })
export class FormsService extends BaseApiService {
  constructor() {
    super('FormsService', 'Core/Form');
  }

  /** Where the send dialogs ask for their recipients. */
  get bulkActionsUrl(): string {
    return `${this.serviceName}/${BULK_METHOD}`;
  }

  listForms(filter: FormsListFilter): Observable<GridDataSource<FormListItem>> {
    return this.postResultData('ListForms', filter);
  }

  deleteForm(id: number): Result {
    return this.postResult(`DeleteForm/${id}`, null);
  }

  toggleIsFormShared(id: number): Result {
    return this.postResult(`ToggleIsFormShared/${id}`, null);
  }

  /** `memberId` names the person who answers at a check-in. */
  getFormData(scrambledId: string, memberId?: number | null): Observable<FormRenderVm | null> {
    return this.getResultData('GetFormData', memberId ? { scrambledId, memberId } : { scrambledId });
  }

  saveUserVisit(scrambledId: string): Observable<unknown> {
    return this.postResultData('SaveUserVisit', scrambledId, { displayBlockUI: false, isUnasked: true }).pipe(quietly());
  }

  /** The whole answer, for `ScreenRequests.save`. Only who names the form's link is told which question was refused. */
  saveUserEntry(
    entry: FormUserEntryDto,
    methodName: 'SaveUserEntry' | 'UpdateUserEntry',
    scrambledFormId = '',
  ): Result<FormSubmitResult> {
    const query = scrambledFormId && `?scrambledFormId=${encodeURIComponent(scrambledFormId)}`;
    return this.postResult(methodName + query, entry);
  }

  listSubmissions(filter: SubmissionsGridFilter): Observable<SubmissionsPage> {
    return this.postResultData('ListFormUserEntries', filter);
  }

  initializeFormAdvancedSearch(formId: number): Observable<FormFieldDto[]> {
    return this.getResultData('InitializeFormAdvancedSearch', { formId }).pipe(asList());
  }

  listFormStatistics(filter: SubmissionsGridFilter): Observable<FormStatisticsVm | null> {
    return this.postResultData('ListFormStatistics', filter);
  }

  getFormResponse(id: number): Observable<FormUserEntryVm | null> {
    return this.getResultData('GetFormResponse', { id });
  }

  deleteResponse(id: number): Result {
    return this.postResult(`DeleteResponse/${id}`, null);
  }

  linkUserEntryMember(link: LinkUserEntryMemberDto): Result {
    return this.postResult('LinkUserEntryMember', link);
  }

  unLinkMemberFromUserEntry(id: number): Result {
    return this.postResult(`UnLinkMemberFromUserEntry/${id}`, null);
  }

  exportFormSubmissions(action: SubmissionsGridFilter): void {
    this.donwloadFile(BULK_METHOD, action);
  }

  bulkActions(action: SubmissionsGridFilter): Result<number> {
    return this.postResult(BULK_METHOD, action);
  }

  listMemberForms(filter: MemberFormsFilter): Observable<GridDataSource<MemberFormListItem>> {
    return this.getResultData('ListMemberForm', { ...filter });
  }

  getFormUserEntryLinkedToMemberDifferences(userEntryId: number): Observable<FormUserEntryDifference[] | null> {
    return this.getResultData('GetFormUserEntryLinkedToMemberDifferences', { userEntryId });
  }

  updatePerson(update: UpdatePersonDto): Result {
    return this.postResult('UpdatePerson', update);
  }
}
