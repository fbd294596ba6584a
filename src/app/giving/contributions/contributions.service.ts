import { Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { MemberPrintDto } from '@app/people';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  ContributionCharts,
  ContributionsList,
  ContributionsPageVm,
  FilteredSummary,
  StatementEmailDefaults,
  StatementTemplate,
} from './records/answers';
import type {
  BatchDto,
  BatchRow,
  ContributionMethodDto,
  EnvelopeDto,
  EnvelopeRow,
  FundDto,
  FundsCharts,
  MethodRow,
  SearchFilter,
} from './records/bookkeeping';
import type {
  ContributionDto,
  ContributionMemberDto,
  ContributionsSummary,
  ContributionVm,
  ContributorItem,
  EditedContribution,
} from './records/contribution';
import type { ContributionsFilterDto, MemberGivingFilterDto, OnlineGivingFilter } from './records/filters';

export const CONTRIBUTION_CONTROLLER = 'Core/Contribution';

@Injectable({ providedIn: 'root' })
export class ContributionsService extends BaseApiService {
  constructor() {
    super('ContributionsService', CONTRIBUTION_CONTROLLER);
  }

  listMethods(filter: SearchFilter) {
    return this.getResultData<GridDataSource<MethodRow>>('ListPaymentMethods', asQuery(filter));
  }

  saveMethod(method: ContributionMethodDto) {
    return this.postResult('SavePaymentMethod', method);
  }

  editMethod(paymentMethodId: number) {
    return this.getResultData<ContributionMethodDto | null>('EditPaymentMethod', { paymentMethodId });
  }

  deleteMethod(deleteRecord: { PaymentMethodIdToDelete: number; PaymentMethodIdToMoveTo: number | null }) {
    return this.postResult('DeletePaymentMethod', deleteRecord);
  }

  listFunds(filter: SearchFilter) {
    return this.postResultData<GridDataSource<FundDto>>('ListFunds', filter);
  }

  saveFund(fund: FundDto) {
    return this.postResult('SaveFund', fund);
  }

  editFund(fundId: number) {
    return this.getResultData<FundDto | null>('EditFund', { fundId });
  }

  deleteFund(deleteRecord: { FundIdToDelete: number; FundIdToMoveTo: number | null }) {
    return this.postResult('DeleteFund', deleteRecord);
  }

  getFundsCharts() {
    return this.getResultData<FundsCharts | null>('GetFundsCharts', {}, WITHOUT_OVERLAY);
  }

  listBatches(filter: SearchFilter) {
    return this.getResultData<GridDataSource<BatchRow>>('ListBatches', asQuery(filter));
  }

  saveBatches(batch: BatchDto, batchNeedToCloseId = 0, options?: RequestOptions) {
    return this.postResult<BatchDto>(`SaveBatch?batchNeedToCloseId=${batchNeedToCloseId}`, batch, options);
  }

  editBatch(batchId: number) {
    return this.getResultData<{ Model: BatchDto } | null>('EditBatch', { batchId });
  }

  /** Only while the batch holds what was asked about. */
  deleteBatchContributions(batchId: number, shown: ContributionsSummary) {
    return this.postResult(`DeleteBatchContributions/${batchId}`, shown);
  }

  getBatchContributionsSummary(batchId: number) {
    return this.getResultData<ContributionsSummary | null>('GetBatchContributionsSummary', { batchId }, WITHOUT_OVERLAY);
  }

  initContributionsPage() {
    return this.getResultData<ContributionsPageVm | null>('InitContributionsPage', {}, WITHOUT_OVERLAY);
  }

  listContributions(filter: ContributionsFilterDto) {
    return this.postResultData<ContributionsList | null>('ListContributions', filter, WITHOUT_OVERLAY);
  }

  getContributionsSummary(filter: ContributionsFilterDto) {
    return this.getResultData<FilteredSummary | null>('GetContributionsSummary', asQuery(filter), WITHOUT_OVERLAY);
  }

  getContributionCharts(filter: ContributionsFilterDto) {
    return this.getResultData<ContributionCharts | null>('GetContributionCharts', asQuery(filter));
  }

  listContributors<Row>(filter: ContributionsFilterDto) {
    return this.postResultData<GridDataSource<Row> | null>('ListContributors', filter);
  }

  initContribution() {
    return this.getResultData<ContributionVm | null>('InitContribution');
  }

  editContribution(contributionId: number) {
    return this.getResultData<EditedContribution | null>('EditContribution', { contributionId });
  }

  /** Answers the totals of the gift's batch. */
  saveContribution(contribution: ContributionDto, options?: RequestOptions) {
    return this.postResult<ContributionsSummary>('SaveContribution', contribution, options);
  }

  deleteContribution(id: number) {
    return this.postResult(`DeleteContribution/${id}`, null);
  }

  exportContributions(filter: ContributionsFilterDto): void {
    this.donwloadFile('ExportContribution/', filter);
  }

  /** The answer is the list itself, without a result record. */
  listMembersForContributions(text = '') {
    return this.getResult('ListMembersForContributions', { text }, WITHOUT_OVERLAY) as unknown as Observable<ContributorItem[]>;
  }

  initContributionStatementEmail() {
    return this.getResultData<StatementEmailDefaults | null>('InitContributionStatementEmail');
  }

  sendStatementEmail(request: ContributionsFilterDto) {
    return this.postResult('SendContributionStatementEmail', request);
  }

  getPrintedStatements(request: ContributionsFilterDto): Observable<DownloadedFile | null> {
    return this.dataService.getFile(this.createPostRequest('PrintContributionStatement', request));
  }

  /** The labels stand at the top of the answer; a refusal has none. */
  printLabel(request: ContributionsFilterDto) {
    return this.postResult('PrintContributionStatementMembersLabels', request) as Observable<{ Data?: MemberPrintDto[] }>;
  }

  getContributionStatement() {
    return this.getResultData<StatementTemplate | null>('GetContributionStatement');
  }

  saveContributionStatementTemplate(template: string) {
    return this.postResult('SaveContributionStatementTemplate', template);
  }

  addContributionMember(record: ContributionMemberDto) {
    return this.postResult<number>('AddContributionMember', record);
  }

  addContributionContact(record: ContributionMemberDto) {
    return this.postResult<number>('AddContributionContact', record);
  }

  /** Answers the person's id and name, with the photo as `Description`. */
  linkContributionToMember(record: ContributionMemberDto) {
    return this.postResult<KeyValue<number, string>>('LinkContributionToMember', record);
  }

  listEnvelopes(filter: SearchFilter) {
    const withNumber = (row: EnvelopeRow) => ({ ...row, EnvelopeNumber: row.Model.EnvelopeNumber });
    return this.postResultData<GridDataSource<EnvelopeRow> | null>('ListEnvelopes', filter).pipe(
      map((page) => page && { ...page, Data: page.Data?.map(withNumber) ?? null }),
    );
  }

  saveEnvelope(envelope: EnvelopeDto) {
    return this.postResult('SaveEnvelope', envelope);
  }

  deleteEnvelope(id: number) {
    return this.postResult(`DeleteEnvelope/${id}`, null);
  }

  exportEnvelope(filter: SearchFilter): void {
    this.donwloadFile('ExportEnvelopes', filter);
  }

  /** Despite the name, the payload is true when somebody has the number. */
  envelopeNumberAvailable(envelopeNumber: number) {
    return this.getResult<boolean>('IsEnvelopeNumberExist', { envelopeNumber }, WITHOUT_OVERLAY);
  }

  // The answers of the four lists below are online giving's records, which their callers name.

  listOnlineGivingContributions<Answer>(filter: OnlineGivingFilter) {
    return this.postResultData<Answer>('ListOnlineGivingContributions', filter);
  }

  exportOnlineGivingContributions(filter: OnlineGivingFilter): void {
    this.donwloadFile('ExportOnlineGivingContributions', filter);
  }

  listRecurrentContributions<Answer>(filter: OnlineGivingFilter) {
    return this.postResultData<Answer>('ListRecurrentContributions', filter);
  }

  exportRecurrentContributions(filter: OnlineGivingFilter): void {
    this.donwloadFile('ExportRecurrentContributions', filter);
  }

  listMemberContributions<Answer>(filter: MemberGivingFilterDto) {
    return this.postResultData<Answer>('ListMemberContributions', filter);
  }

  exportMemberGivings(filter: MemberGivingFilterDto): void {
    this.donwloadFile('ExportMemberGivings', filter);
  }

  listMemberRecurringGivings<Answer>(filter: MemberGivingFilterDto) {
    return this.postResultData<Answer>('ListMemberRecurringGivings', filter);
  }

  exportMemberRecurrentContributions(filter: MemberGivingFilterDto): void {
    this.donwloadFile('ExportMemberRecurrentContributions', filter);
  }
}

/** A query has no way to write records or an absent value; what is left out, the service takes as not set. */
function asQuery(filter: SearchFilter | ContributionsFilterDto): Record<string, unknown> {
  const isPlain = (value: unknown): boolean =>
    Array.isArray(value) ? value.length > 0 && value.every(isPlain) : value !== undefined && typeof value !== 'object';
  return Object.fromEntries(Object.entries(filter).filter(([, value]) => isPlain(value)));
}
