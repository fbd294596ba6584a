import { afterNextRender, DestroyRef, Directive, ElementRef, inject, Injector } from '@angular/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { PrintPdfService } from '@app/shared/print/print-pdf.service';

/**
 * The base of the printed pages. A layout stands hidden in its host, which gives it the records and calls `print`:
 * what it has drawn is copied into a document of its own. That document knows nothing of the program's styles,
 * so a layout keeps its styles as a text and measures in millimetres of the A4 sheet.
 */
@Directive()
export abstract class PrintLayout {
  protected abstract readonly titleKey: string;
  abstract readonly styles: string;
  /** Follows the body of the document. */
  protected readonly tail: string = '';

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly printPdfService = inject(PrintPdfService);
  protected readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly lifetime = inject(DestroyRef);
  private printWindow?: Window | null;

  get title(): string {
    return this.translate.instant(this.titleKey);
  }

  get content(): string {
    return this.element.innerHTML;
  }

  /** For a host that wants the window to open during the click, before its records are fetched. */
  createWindow(): void {
    this.printWindow = this.printPdfService.createWindow();
  }

  /** The records didn't come, so the window would stay empty. */
  closeWindow(): void {
    this.printWindow?.close();
  }

  /** Waits until the records given last are drawn. The host stays open until the promise is settled. */
  async print(): Promise<void> {
    await this.drawn();
    await this.checkImagesLoaded();
    if (this.lifetime.destroyed) return;
    // A picture that failed to load is replaced by the default one.
    await this.drawn();
    this.printPdfService.print(this.title, this.content, this.styles, this.printWindow, this.tail);
  }

  private drawn(): Promise<void> {
    return new Promise((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
  }

  private async checkImagesLoaded(): Promise<void> {
    const loading = [...this.element.querySelectorAll('img')].filter((picture) => !picture.complete);
    const settled = (picture: HTMLImageElement) =>
      new Promise((resolve) => ['load', 'error'].forEach((event) => picture.addEventListener(event, resolve)));
    await Promise.all(loading.map(settled));
  }
}
