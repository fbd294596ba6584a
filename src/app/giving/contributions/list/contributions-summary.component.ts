import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyValue } from '@app/core/data/key-value';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { canPrint } from '@app/shared/print/can-print';
import { PrintPdfService } from '@app/shared/print/print-pdf.service';
import { type FilteredSummary } from '../records/answers';
import { type ContributionsFilterDto } from '../records/filters';

const PRINT_STYLES = `
  @page { margin: 15mm; }
  @media screen { body { padding: 15mm; } }
  body { font: 14px Arial, sans-serif; }
  .top, .total { display: flex; justify-content: space-between; padding: 8px 0; }
  .top { margin-bottom: 16px; }
  .total { flex-direction: row-reverse; }
  .total + .total { border-top: 1px solid #000; }
  .count { display: none; }
  .sum { padding-top: 8px; border-top: 2px solid #000; text-align: end; }
`;

/** The totals of the filtered gifts; those of the funds can be printed. */
@Component({
  selector: 'pn-contributions-summary',
  imports: [IconComponent, NgTemplateOutlet, PnDatePipe, TranslatePipe],
  template: `
    <section class="pn-card">
      <h2>{{ 'common.overview' | translate }}</h2>
      <div class="total">
        <strong
          ><bdi>{{ summary.TotalAmount }}</bdi></strong
        >
        <div>{{ 'contributions.totalAmount' | translate }}</div>
      </div>
      <div class="total">
        <strong>{{ summary.NumOfContributors }}</strong>
        <div>{{ 'contributions.totalContributors' | translate }}</div>
      </div>
    </section>
    <section class="pn-card">
      <h2>{{ 'contributions.methods' | translate }}</h2>
      <ng-container [ngTemplateOutlet]="totals" [ngTemplateOutletContext]="{ list: summary.Methods }" />
    </section>
    <section class="pn-card">
      <div class="d-flex align-items-start justify-content-between">
        <h2>{{ 'contributions.funds' | translate }}</h2>
        @if (canPrint && summary.Funds?.length) {
          <button type="button" class="btn-link" (click)="print(sheet)">
            <pn-icon icon="print" /> {{ 'common.print' | translate }}
          </button>
        }
      </div>
      <div #sheet>
        <div class="on-paper">
          <div class="top">
            <span
              ><strong>{{ 'contributions.funds' | translate }}</strong>
              @if (filter.From) {
                {{ filter.From | pnDate }} - {{ filter.To ?? today | pnDate }}
              }
            </span>
            <span>{{ 'common.labelled' | translate: { label: 'common.printed' | translate, value: (today | pnDate) } }}</span>
          </div>
          @for (batch of selectedBatches; track batch.Key) {
            <p>
              {{ 'contributions.batches.batchNumber' | translate }}{{ 'common.colon' | translate }}
              <strong>{{ batch.Value }}</strong>&nbsp;&nbsp;&nbsp;{{ 'common.Date' | translate }}{{ 'common.colon' | translate }}
              <strong>{{ batch.Description }}</strong>
            </p>
          }
        </div>
        <ng-container [ngTemplateOutlet]="totals" [ngTemplateOutletContext]="{ list: summary.Funds }" />
        <div class="on-paper sum">
          {{ 'contributions.total' | translate }}{{ 'common.colon' | translate }}
          <strong
            ><bdi>{{ summary.FundsTotalAmount }}</bdi></strong
          >
        </div>
      </div>
    </section>
    <ng-template #totals let-list="list">
      @for (total of list; track $index) {
        <div class="total">
          <div>
            <strong
              ><bdi>{{ total.Amount }}</bdi></strong
            >&ngsp;<span class="count">({{ total.NumOfContributions }})</span>
          </div>
          <bdi>{{ total.Name }}</bdi>
        </div>
      }
    </ng-template>
  `,
  styles: `
    :host {
      grid-template-columns: repeat(auto-fit, minmax(13rem, 1fr));
      gap: var(--space-3);
    }

    h2 {
      margin: 0;
      font-size: var(--text-m);
    }

    .total {
      margin-block-start: var(--space-3);
      color: var(--text-soft);
    }

    strong {
      color: var(--text);
      font-size: var(--text-l);
    }

    .on-paper {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContributionsSummaryComponent {
  @Input({ required: true }) summary!: FilteredSummary;
  @Input({ required: true }) filter!: ContributionsFilterDto;
  @Input() selectedBatches: KeyValue<number, string>[] = [];

  protected readonly canPrint = canPrint;
  protected readonly today = new Date();
  private readonly printer = inject(PrintPdfService);
  private readonly translate = inject(TranslateService);
  private readonly formats = inject(DateFormatService);

  protected print(sheet: HTMLElement): void {
    this.printer.print(
      `${this.translate.instant('contributions.funds')} - ${this.formats.getDateFormat(this.today)}`,
      sheet.innerHTML,
      PRINT_STYLES,
    );
  }
}
