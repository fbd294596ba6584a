import { inject, Injectable } from '@angular/core';
import { KeyValue } from '../data/key-value';
import { FrequencyType } from '../enums/enums';
import { DownloadService } from '../native/download.service';
import { Globals } from '../state/globals';
import { TranslateService } from '../translate/translate.service';

/** What the report pages share: the choice of a period, and the export of their charts. */
@Injectable({ providedIn: 'root' })
export class WidgetKitService {
  private readonly translate = inject(TranslateService);
  private readonly globals = inject(Globals);
  private readonly download = inject(DownloadService, { optional: true });

  getPeriodFiltersList(): KeyValue<FrequencyType, string>[] {
    return [
      new KeyValue(FrequencyType.Weekly, this.getTranslateValue('schedulePage.recurrenceTypeWeekly')),
      new KeyValue(FrequencyType.Monthly, this.getTranslateValue('reportRate.monthly')),
      new KeyValue(FrequencyType.Yearly, this.getTranslateValue('reportRate.yearly')),
    ];
  }

  /** Saves a picture of the element, as it stands on the page, as a PDF of A4 pages. */
  async exportElement(element: HTMLElement, fileName: string): Promise<void> {
    const { pagedPdfOf, pictureOf } = await import('./chart-picture');
    await this.download?.save({ fileName: `${fileName}.pdf`, body: await pagedPdfOf(element, await pictureOf(element)) });
  }

  /** Saves the chart inside the element as a PDF, or as an image where people prefer one. */
  async exportChart(target: string | Element, fileName: string): Promise<void> {
    const { blobOf, pdfOf, pictureOf } = await import('./chart-picture');
    const element = typeof target === 'string' ? document.querySelector(target) : target;
    // Its box, since a drawing by itself is saved without the page's fonts.
    const chart = element?.querySelector('svg, canvas')?.parentElement;
    if (!chart) return;
    const picture = await pictureOf(chart);
    const asImage = this.isArabicOrInsideEgypt();
    const body = await (asImage ? blobOf(picture, 'image/png') : pdfOf([picture]));
    await this.download?.save({ fileName: `${fileName}.${asImage ? 'png' : 'pdf'}`, body });
  }

  isArabicOrInsideEgypt(): boolean {
    return !!this.globals.currentUserSettingsVm?.IsInsideEgypt || this.translate.isArabicLang;
  }

  getTranslateValue(key: string): string {
    return this.translate.instant(key);
  }
}
