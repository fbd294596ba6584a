import { Observable, Subscription } from 'rxjs';
import { Grid } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';
import { ContributionSearchType } from '@app/core/enums/enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import { MemberRow } from '@app/people';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type GridDataSource } from '@app/shared/table/table-records';
import { ContributionsService } from '../contributions.service';
import { type LinkedGiver, showGiver } from '../giver/convert-guest-to-member.service';
import {
  type ContributionCharts,
  type ContributionRow,
  type ContributionsPageVm,
  type FilteredSummary,
} from '../records/answers';
import { type ContributionsFilterDto, openFilter } from '../records/filters';
import { thisYear } from '../this-year';

export enum ContributionsView {
  List = 1,
  Contributors = 2,
  Chart = 3,
}

type Block = 'view' | 'summary';

/** Keeps the page's filter, and loads what the chosen view shows for it. */
export class ContributionsManager {
  viewType = ContributionsView.List;
  /** As the panel shows it. */
  filter = startFilter();
  /** As it was last applied: every view, the summary, the export and the statements go by it. */
  applied = this.filter;
  /** A copy, since the statement menus write their family choice into it. */
  statementFilter = this.filter;
  pageData: ContributionsPageVm | null = null;
  methods: KeyValue<number, string>[] = [];
  gifts?: GridDataSource<ContributionRow>;
  contributors?: GridDataSource<MemberRow>;
  charts: ContributionCharts | null = null;
  summary: FilteredSummary | null = null;
  totalAmount = '';
  /** The list of givers, while it is shown. */
  givers?: () => { reloadGrid(isFirstPage: boolean): void } | undefined;
  private readonly running: Partial<Record<Block, Subscription>> = {};

  constructor(
    private readonly service: ContributionsService,
    private readonly requests: ScreenRequests,
  ) {}

  get selectedBatches(): KeyValue<number, string>[] {
    return this.pageData?.BatchesList?.filter(({ Key }) => this.applied.Batches.includes(Key)) ?? [];
  }

  isLoading(block: Block): boolean {
    return this.running[block]?.closed === false;
  }

  /** A page opened for one batch, fund or method shows its gifts of all dates. */
  readAddress({ from, to, batchId, fundId, methodId }: Record<string, string | undefined>): void {
    const ids = (id?: string) => (Number(id) ? [Number(id)] : []);
    const day = (text?: string) => (text && !Number.isNaN(Date.parse(text)) ? new DateUtility().getDateMomentFormat(text) : null);
    this.filter = startFilter();
    const usual = batchId || fundId || methodId ? { From: null, To: null } : this.filter;
    this.apply({
      From: day(from) ?? usual.From,
      To: day(to) ?? usual.To,
      Batches: ids(batchId),
      Funds: ids(fundId),
      Methods: ids(methodId),
    });
  }

  loadPageData(): void {
    this.requests.load(this.service.initContributionsPage(), (data) => {
      this.pageData = data ?? this.pageData;
      this.methods = this.pageData?.MethodsList?.map(({ Model }) => ({ Key: Model.Id, Value: Model.Name })) ?? [];
    });
  }

  apply(change: Partial<ContributionsFilterDto> = {}): void {
    const filter = Object.assign(this.filter, change, { Page: 1 });
    this.applied = { ...structuredClone(filter), Members: filter.selectedMembers.map(({ MemberId }) => Number(MemberId)) };
    const IncludeFamilyMembers = !!this.statementFilter.IncludeFamilyMembers;
    this.statementFilter = {
      ...this.applied,
      ...{ MemberId: 0, IncludeFamilyMembers, showToggleIncludeFamilyMembers: true },
      ...{ EmailSubject: '', EmailBody: '', ExtraInfo: '' },
    };
    this.reload(true);
  }

  reset(): void {
    this.filter = startFilter();
    this.apply();
  }

  reload(startsOver = false): void {
    this.loadView(startsOver);
    this.load('summary', this.service.getContributionsSummary(this.applied), (summary) => {
      this.summary = summary;
      this.totalAmount = summary.TotalAmount;
    });
  }

  viewChanged(view: ContributionsView): void {
    this.viewType = view;
    if (view !== ContributionsView.Contributors) return this.loadView();
    // The people grid asks for its first page itself.
    this.contributors = undefined;
    if (this.filter.SearchType === ContributionSearchType.Anonymous) this.filter.SearchType = ContributionSearchType.All;
    if (this.applied.SearchType === ContributionSearchType.Anonymous) this.apply();
  }

  turnOrSort(change: Partial<ContributionsFilterDto>): void {
    Object.assign(this.filter, change);
    this.applied = { ...this.applied, ...change };
    if (change.Sort) this.statementFilter = { ...this.statementFilter, Sort: change.Sort };
    this.loadView();
  }

  loadView(startsOver = false): void {
    if (this.viewType === ContributionsView.Contributors) return this.givers?.()?.reloadGrid(startsOver);
    if (this.viewType === ContributionsView.Chart)
      return this.load('view', this.service.getContributionCharts(this.applied), (charts) => (this.charts = charts));
    this.load('view', this.service.listContributions(this.applied), (gifts) => {
      // The last gift of the last page is gone.
      if (gifts.Total && !gifts.Data?.length) return this.turnOrSort({ Page: 1 });
      this.gifts = { ...gifts, startsOver };
      this.totalAmount = gifts.TotalAmount;
    });
  }

  listContributors(Page: number): void {
    const request = this.service.listContributors<MemberRow>({
      ...this.applied,
      Page,
      PageSize: Grid.defaultPageSizeGridDesktop,
    });
    this.load('view', request, (contributors) => (this.contributors = contributors));
  }

  export(): void {
    this.service.exportContributions({ ...this.applied, GroupByOption: this.filter.GroupByOption });
  }

  filterByBatchNumber({ BatchNumber }: ContributionRow): void {
    const batch = this.pageData?.BatchesList?.find(({ Value }) => String(Value) === String(BatchNumber));
    if (batch) this.apply({ Batches: [batch.Key] });
  }

  /** All payments of a recurring giving change together. */
  showGiver(row: ContributionRow, giver: LinkedGiver): void {
    const rows =
      row.RecurringId > 0 ? (this.gifts!.Data ?? []).filter(({ RecurringId }) => RecurringId === row.RecurringId) : [row];
    for (const one of rows) showGiver(one, giver);
  }

  /** Only the newest question of a block counts, and a refusal leaves the block as it was. */
  private load<Answer>(block: Block, request: Observable<Answer | null>, show: (answer: Answer) => void): void {
    this.running[block]?.unsubscribe();
    this.running[block] = this.requests.load(request, (answer) => answer && show(answer));
  }
}

function startFilter(): ContributionsFilterDto {
  const [From, To] = thisYear();
  return { ...openFilter(), Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, From, To };
}
