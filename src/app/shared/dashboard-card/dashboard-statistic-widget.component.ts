import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PnCurrencyPipe } from '../pipes';
import { DashboardCard } from './dashboard-card';

const TRENDS: Readonly<Record<string, string>> = { positive: 'text-green', negative: 'text-red' };
const GRADES: readonly string[] = ['text-black', 'text-red', 'text-yellow', 'text-green'];

/** A figure with its caption and, at its end, a second one; each may lead to the page behind it. */
@Component({
  selector: 'pn-dashboard-statistic',
  imports: [PnCurrencyPipe, NgTemplateOutlet],
  templateUrl: './dashboard-statistic-widget.component.html',
  styleUrl: './dashboard-statistic-widget.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DashboardStatisticWidgetComponent {
  @Input({ required: true }) model!: DashboardCard;
  private readonly navigation = inject(PnNavigation);

  get hasStrip(): boolean {
    return this.model.SecondValue !== null && this.model.SecondValue !== undefined;
  }

  /** Only a percentage is good or bad by itself. */
  get figureColor(): string {
    const { PercentageValue, CardValue, Class } = this.model;
    const isPercentage = !!CardValue && (String(CardValue).includes('%') || !!Class);
    return PercentageValue && isPercentage ? (TRENDS[Class] ?? GRADES[PercentageValue] ?? '') : '';
  }

  get stripColor(): string {
    const { PercentageValue, SecondText } = this.model;
    return !PercentageValue || SecondText?.includes('%') ? (GRADES[PercentageValue ?? 0] ?? '') : '';
  }

  /** 911.9 is written $911.90; a round sum needs no zeros. */
  hasCents(amount: DashboardCard['SecondValue']): boolean {
    return !Number.isInteger(Number(amount));
  }

  open(url: string): void {
    if (url) void this.navigation.navigate(url);
  }
}
