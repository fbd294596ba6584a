import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  NgZone,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { EChartsType } from 'echarts/core';
import { untilLoaded } from '@app/core/start/until-loaded';
import { TranslateService } from '@app/core/translate/translate.service';
import { ChartToolbarComponent } from '../chart-toolbar/chart-toolbar.component';
import { NoDataResultComponent } from '../no-data/no-data-result.component';
import { SkeletonComponent } from '../skeleton/skeleton.component';
import { Chart, ChartPoint, hasData, pointOf } from './chart';
import { chartOptions } from './chart-options';

/**
 * Draws a chart on a card, with its figures as a table for whoever can't see or point at it, and follows the card's width.
 * A new `chart` object draws anew.
 */
@Component({
  selector: 'pn-chart',
  imports: [ChartToolbarComponent, NoDataResultComponent, SkeletonComponent],
  template: `@if (fileName() && isDrawn() && !isAwaited()) {
      <pn-chart-toolbar class="no-print" [options]="{ element: paper, fileName: fileName() }" />
    }
    <!-- The library places every text itself, counting from the left. -->
    <div #paper class="paper" dir="ltr" role="img" [attr.aria-label]="label()" [hidden]="isEmpty()"></div>
    @if (isEmpty()) {
      <no-data-result />
    } @else if (isAwaited()) {
      <pn-skeleton [length]="3" [hideAvatar]="true" />
    } @else if (chart(); as chart) {
      <div class="figures visually-hidden-focusable">
        <table>
          <caption>
            {{
              label()
            }}
          </caption>
          <tr>
            <td></td>
            @for (series of chart.series; track $index) {
              <th scope="col">{{ series.name || chart.valueTitle || label() }}</th>
            }
          </tr>
          @for (category of chart.categories; track $index; let at = $index) {
            <tr>
              <th scope="row">{{ category }}</th>
              @for (series of chart.series; track $index) {
                @let value = series.values[at] ?? 0;
                @let text = chart.valueText ? chart.valueText(value) : value;
                <td>
                  @if (chart.isClickable && value) {
                    <button type="button" class="btn-link" (click)="pointClick.emit(pointOf(chart, $index, at))">
                      {{ text }}
                    </button>
                  } @else {
                    {{ text }}
                  }
                </td>
              }
            </tr>
          }
        </table>
      </div>
    }`,
  styleUrl: './chart.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartComponent {
  /** The card holds its place while there is none yet. */
  readonly chart = input<Chart | null>();
  /** With a name the chart can be saved as a file. */
  readonly fileName = input('');
  readonly pointClick = output<ChartPoint>();

  protected readonly isEmpty = computed(() => {
    const chart = this.chart();
    return !!chart && !chart.drawsEmpty && !hasData(chart);
  });
  protected readonly pointOf = pointOf;
  protected readonly isAwaited = signal(true);
  protected readonly isDrawn = computed(() => !!this.chart() && !this.isEmpty());
  /** File names are English in every language. */
  protected readonly label = computed(() => {
    const { title, valueTitle } = this.chart() ?? {};
    const isEnglish = (this.translate.getCurrentLanguage() ?? 'en') === 'en';
    return title || (isEnglish ? this.fileName() : valueTitle || this.translate.instant('contributions.chart'));
  });

  private readonly paper = viewChild.required<ElementRef<HTMLElement>>('paper');
  private readonly zone = inject(NgZone);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);
  private drawing?: EChartsType;
  private hidden: string[] = [];

  constructor() {
    afterRenderEffect(() => {
      // The library's animations and pointer events must not have the whole screen checked.
      if (this.chart() && this.isDrawn()) this.zone.runOutsideAngular(() => void this.loadAndDraw());
    });
  }

  private async loadAndDraw(): Promise<void> {
    const library = await untilLoaded(() => import('./chart-library'));
    this.isAwaited.set(false);
    if (this.destroyRef.destroyed) return;
    this.zone.runOutsideAngular(() => {
      this.drawing ??= this.follow(library.createDrawing(this.paper().nativeElement));
      this.draw();
    });
  }

  private follow(drawing: EChartsType): EChartsType {
    drawing.on('click', { componentType: 'series' }, ({ seriesIndex = 0, dataIndex }) =>
      this.zone.run(() => this.pointClick.emit(pointOf(this.chart()!, seriesIndex, dataIndex))),
    );
    drawing.on('legendselectchanged', (event) => {
      const { selected } = event as { selected: Record<string, boolean> };
      this.hidden = Object.keys(selected).filter((name) => !selected[name]);
      if (this.chart()?.totals) this.draw();
    });
    const sizes = new ResizeObserver(([{ contentRect }]) => {
      if (!contentRect.width || Math.abs(contentRect.width - drawing.getWidth()) < 1) return;
      drawing.resize();
      this.draw();
    });
    sizes.observe(drawing.getDom());
    this.destroyRef.onDestroy(() => {
      sizes.disconnect();
      drawing.dispose();
    });
    return drawing;
  }

  private draw(): void {
    const chart = this.chart();
    if (!chart || !this.drawing || !this.isDrawn()) return;
    const style = getComputedStyle(this.paper().nativeElement);
    const view = {
      width: this.drawing.getWidth(),
      isRtl: !this.translate.isLtr,
      hidden: this.hidden,
      token: (name: string) => style.getPropertyValue(name),
    };
    this.drawing.setOption(chartOptions(chart, view), { notMerge: true });
    // Nothing is drawn anew for a printer: with this the picture shrinks to the sheet.
    this.drawing.getDom().querySelector('svg')?.setAttribute('viewBox', `0 0 ${view.width} ${this.drawing.getHeight()}`);
  }
}
