import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyValue } from '@app/core/data/key-value';
import { environment } from '@app/core/settings/environment';
import { isLoaded } from '@app/core/start/until-loaded';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { type PaginationFilter, type SortDescriptor } from '@app/shared/table/table-records';
import { ListPaymentsComponent } from '../../online/lists/list-payments.component';
import { type MemberGivingFilterDto, openFilter } from '../records/filters';
import { EmailStatementOptionsComponent } from '../statements/email-statement-options.component';
import { PrintStatementOptionsComponent } from '../statements/print-statement-options.component';
import { thisYear } from '../this-year';
import { type MemberPayments, openGivingFilter, type StatementPerson } from './member-giving-records';

/** What a person or their family gave between two days. The host sends the requests. */
@Component({
  selector: 'pn-member-payments',
  imports: [
    DateRangeComponent,
    EmailStatementOptionsComponent,
    FieldLabelComponent,
    FormsModule,
    ListPaymentsComponent,
    PrintStatementOptionsComponent,
    SelectComponent,
    TranslatePipe,
  ],
  template: `
    <div class="d-flex flex-wrap align-items-end justify-content-between gap-3 mb-3">
      <p class="mb-2" role="status">
        <strong>{{ 'contributions.totalAmount' | translate }}{{ 'common.colon' | translate }}</strong
        >&nbsp;<bdi class="total">{{ payments ? payments.TotalAmount || 0 : '' }}</bdi>
      </p>
      <div class="side {{ insideModal ? '' : 'd-none d-lg-block' }}">
        <div [attr.action-menu-filter]="insideModal ? null : ''">
          <div class="filters">
            @if (familyName) {
              <div>
                <lbl for="show-for" [label]="'contributions.showFor' | translate" />
                <pn-select
                  nothing-to-lose
                  name="show-for"
                  [list]="familyChoices"
                  [ngModel]="filter.IncludeFamilyMembers ? 1 : 2"
                  (selectionChange)="filter.IncludeFamilyMembers = $event === 1; apply()"
                />
              </div>
            }
            <pn-date-range
              [from]="filter.StartDate"
              [to]="filter.EndDate"
              (fromChange)="filter.StartDate = $event ?? null"
              (toChange)="filter.EndDate = $event ?? null"
              (changed)="apply()"
            />
          </div>
        </div>
      </div>
    </div>
    <pn-list-giving-payments
      [dataSource]="payments"
      [pageSize]="filter.PageSize"
      [pageIndex]="filter.Page"
      [ignoreHeight]="ignoreHeight"
      [insideModal]="insideModal"
      [hideExtraAmountDetails]="true"
      [hidePhoto]="true"
      (page)="pageChanged($event)"
      (sort)="sortChanged($event)"
      (export)="exportData.emit(sent)"
    >
      <div extraActions class="d-flex">
        @if (member && !isMemberAccess) {
          <!-- Statements bring much of the staff's side with them, which a member's own page must not load. -->
          @defer (when hasStatements()) {
            @if (!isNative) {
              <pn-print-statement-options [filter]="statementFilter" />
            }
            @if (member.Email) {
              <pn-email-statement-options [filter]="statementFilter" />
            }
          }
        }
      </div>
    </pn-list-giving-payments>
  `,
  styles: `
    .total {
      color: var(--primary-ink);
      font-size: var(--text-xl);
      font-weight: 600;
    }

    .side {
      flex: 0 1 36rem;
    }

    .filters {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-3);

      > div {
        flex: 1 1 10rem;
      }
    }

    pn-date-range {
      flex: 2 1 20rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberPaymentsComponent implements OnInit {
  @Input() memberFullName = '';
  @Input() familyName = '';
  @Input() ignoreHeight = false;
  @Input() insideModal = false;
  @Input() member?: StatementPerson;
  @Input('dataSource') payments?: MemberPayments;
  @Output() readonly filterChanged = new EventEmitter<MemberGivingFilterDto>();
  @Output() readonly exportData = new EventEmitter<MemberGivingFilterDto>();

  protected readonly filter = openGivingFilter();
  protected readonly isMemberAccess = inject(Globals).memberAccess;
  protected readonly hasStatements = isLoaded(() =>
    Promise.all([
      import('../statements/email-statement-options.component'),
      import('../statements/print-statement-options.component'),
    ]),
  );
  protected readonly isNative = environment.isNative;
  protected familyChoices: KeyValue<number, string>[] = [];
  protected statementFilter = openFilter();
  private readonly translate = inject(TranslateService);

  protected get sent(): MemberGivingFilterDto {
    return { ...this.filter };
  }

  ngOnInit(): void {
    [this.filter.StartDate, this.filter.EndDate] = thisYear();
    this.filter.IncludeFamilyMembers = !!this.familyName;
    this.familyChoices = [
      { Key: 1, Value: this.translate.instant('contributions.wholeFamily', { name: this.familyName }) },
      { Key: 2, Value: this.memberFullName },
    ];
    this.apply();
  }

  protected apply(): void {
    const { StartDate: From, EndDate: To, IncludeFamilyMembers } = this.filter;
    this.statementFilter = { ...openFilter(), From, To, IncludeFamilyMembers, MemberId: this.member?.Id };
    this.filter.Page = 1;
    this.filterChanged.emit(this.sent);
  }

  protected pageChanged({ Page, PageSize }: PaginationFilter): void {
    Object.assign(this.filter, { Page, PageSize });
    this.filterChanged.emit(this.sent);
  }

  protected sortChanged(sort: SortDescriptor): void {
    Object.assign(this.filter, { Sort: { ...sort }, Page: 1 });
    if (this.payments?.ServerPaging) this.filterChanged.emit(this.sent);
  }
}
