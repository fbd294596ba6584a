/*
 * Lays out statistics that were fetched before the dialog opened: a few cards with totals on top,
 * then one block for each field. The data comes in whole as dialog data, and nothing is requested
 * here. Each block gets the full statistics along with its field and picks out its own part.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import { DashboardCardComponent } from '@app/shared/dashboard-card/dashboard-card.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { FormStatisticsVm } from '../records/submission-records';
import { FieldStatisticsComponent } from './field-statistics.component';

/** Figures of the submissions that the list's filter finds, and the answers field by field. */
@Component({
  imports: [DashboardCardComponent, FieldStatisticsComponent, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate hideActions fullscreen>
    <span title>{{ 'forms.statistics' | translate }}</span>
    <div content>
      <div class="cards">
        @for (card of cards; track card) {
          <pn-dashboard-card [card]="card" />
        }
      </div>
      @for (field of statistics.FormFields; track field.Id) {
        <pn-field-statistics [field]="field" [statistics]="statistics" />
      }
    </div>
  </pn-modalTemplate>`,
  styles: `
    .cards {
      display: grid;
      grid-auto-rows: minmax(100px, auto);
      gap: 10px;

      @media (width >= 769px) {
        grid-template-columns: repeat(2, 1fr);
      }
      @media (width >= 992px) {
        grid-template-columns: repeat(3, 1fr);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubmissionsStatisticsDialogComponent {
  /**
   * This and `translate` must stay above `cards`: fields are initialised in order, and `cards`
   * reads both while it is built.
   */
  protected readonly statistics = inject<FormStatisticsVm>(MAT_DIALOG_DATA);
  private readonly translate = inject(TranslateService);
  /**
   * Built once, as the data doesn't change while the dialog is open. A rate of 75 reads "75%".
   * Without an average time its card is left out, so there are two cards instead of three.
   */
  protected readonly cards = [
    this.card('forms.submissions', this.statistics.TotalResponses),
    this.card('forms.completionRate', `${this.statistics.CompletionRate}%`),
    ...(this.statistics.AvgTime ? [this.card('forms.timeSpent', this.statistics.AvgTime)] : []),
  ];

  private card(titleKey: string, CardValue: number | string): DashboardCard {
    // The dashboard's card has more places than a plain figure needs. These stay empty, so that
    // only the title and the value carry anything.
    const unused = { CardText: '', Class: '', Currency: '', PageUrl: '', SecondText: '', SecondPageUrl: '' };
    return { ...unused, CardTitle: this.translate.instant(titleKey), CardValue, PercentageValue: 0, SecondValue: null };
  }
}
