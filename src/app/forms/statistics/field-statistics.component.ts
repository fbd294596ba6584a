/*
 * Shows what was answered to a single field, out of the statistics of the whole form. `entries`
 * picks the field's group from each list by its id, and everything shown goes through it. If the
 * field has counted options, `chart` gives a pie; otherwise the template runs through files,
 * dates, numbers and texts, of which those without a group add nothing. All of it derives from the
 * two inputs, so a new field or new statistics recompute it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WindowWidth } from '@app/core/window/window-width';
import { AttachmentService } from '@app/shared/attachments/attachment.service';
import { Chart } from '@app/shared/chart/chart';
import { ChartComponent } from '@app/shared/chart/chart.component';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { EntryGroup, FormStatisticsVm } from '../records/submission-records';

/** The answers to one field: a pie of the chosen options, the files, the days or numbers with their counts, or the texts. */
@Component({
  selector: 'pn-field-statistics',
  imports: [ChartComponent, PnDatePipe, TranslatePipe],
  template: `<h3>
      <bdi>{{ field().Alias }}</bdi>
    </h3>
    <p>
      {{ 'forms.responsesCount' | translate: { count: field().ResponsesCount } }}
      @if (listedCount() && listedCount() < field().ResponsesCount) {
        · {{ 'forms.someShown' | translate: { count: listedCount() } }}
      }
    </p>
    @if (chart(); as pie) {
      <pn-chart fileName="Form Statistics" [chart]="pie" />
    } @else {
      <ul class="list-unstyled">
        @for (file of entries(statistics().FieldEntryAttachments); track $index) {
          @let stored = { ...file, FileName: file.FileName ?? '' };
          <li>
            <button type="button" class="btn-link" [disabled]="!files.isClickable(stored)" (click)="files.getFile(stored, true)">
              {{ file.FileName }}
            </button>
          </li>
        }
        @for (day of entries(statistics().FieldEntryDates); track $index) {
          <li>{{ day.Key | pnDate }} ({{ day.Value }})</li>
        }
        @for (number of entries(statistics().FieldEntryNumbers); track $index) {
          <li>{{ number.Key }} ({{ number.Value }})</li>
        }
        @for (text of entries(statistics().FieldEntryTexts); track $index) {
          <li dir="auto">{{ text }}</li>
        }
      </ul>
    }`,
  styles: `
    h3 {
      margin: var(--space-4) 0 0;
      font-size: var(--text-m);
    }
    p {
      margin: 0 0 var(--space-2);
      color: var(--text-soft);
      font-size: var(--text-s);
    }
    ul {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
    li {
      padding: var(--space-1) var(--space-3);
      border-radius: var(--corner-s);
      background: var(--surface-soft);
      overflow-wrap: anywhere;
      unicode-bidi: plaintext;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldStatisticsComponent {
  readonly field = input.required<FormStatisticsVm['FormFields'][number]>();
  readonly statistics = input.required<FormStatisticsVm>();

  protected readonly files = inject(AttachmentService);
  private readonly width = inject(WindowWidth);
  /** Of many texts or files the service may send only some. */
  protected readonly listedCount = computed(() => {
    // Adds up texts and files, so a field found in just one of the two lists gives that list's
    // length. With 250 responses and 100 texts sent, the template notes that 100 are shown. A
    // field of dates, numbers or options gives 0, which keeps the note away; those come as counts,
    // where fewer rows than responses is normal.
    const { FieldEntryTexts, FieldEntryAttachments } = this.statistics();
    return this.entries(FieldEntryTexts).length + this.entries(FieldEntryAttachments).length;
  });
  protected readonly chart = computed((): Chart | null => {
    const options = this.entries(this.statistics().FieldEntryLists);
    // Null sends the template to its plain lists, so a field without options never draws an empty
    // pie.
    if (!options.length) return null;
    return {
      kind: 'pie',
      legend: 'bottom',
      categories: options.map((option) => option.Alias),
      series: [{ values: options.map((option) => option.ResponsesCount) }],
      // For the option "Yes" with a percent of 66.666 and a value of 4 this gives "Yes - 66.67%
      // (4)", and on a narrow window "66.67% (4)"; the name is then left to the legend. The width
      // is read when a label is made, not when the chart is computed.
      label: ({ category, percent, value }) =>
        `${this.width.isNarrowFor('tabs') ? '' : `${category} - `}${percent.toFixed(2)}% (${value})`,
    };
  });

  protected entries<Entry>(groups: EntryGroup<Entry>[] | null): Entry[] {
    // A missing list and a list without a group for this field both come out as an empty array, so
    // callers can loop or take the length without a check. The kind of field isn't looked at; the
    // id alone decides.
    return groups?.find((group) => group.FormFieldId === this.field().Id)?.Entries ?? [];
  }
}
