import { inject, Injectable } from '@angular/core';
import createDOMPurify from 'dompurify';
import { WINDOW } from '@app/core/settings/window';
import { escapeHtml } from '@app/core/translate/escape-values';
import { TranslateService } from '@app/core/translate/translate.service';

/** An A4 page at 96 pixels to the inch. */
const WINDOW_FEATURES = 'location=no,scrollbars=yes,status=yes,resizable=yes,width=794,height=1123';

const BASE_STYLE = `
@page { size: A4; margin: 0; }
@media print {
  body { margin: 0; color: #000; background: #fff; }
  header, footer { display: none; }
  .block-form { break-inside: avoid; }
  .img { -webkit-print-color-adjust: exact; print-color-adjust: exact; }
}
`;

/** Web addresses, paths, and the photos that the page holds in memory. */
const HARMLESS_ADDRESS = /^(?:(?:https?|blob|mailto|tel):|[^a-z]|[a-z+.-]+(?:[^a-z+.:-]|$))/i;

/**
 * Prints markup as an A4 document. The document runs with the rights of the program, so whatever could run is taken
 * out of the markup; `tail` is written as it is and must never hold what a person typed.
 */
@Injectable({ providedIn: 'root' })
export class PrintPdfService {
  private readonly window = inject(WINDOW);
  private readonly translate = inject(TranslateService);

  /** Browsers open a window only during a click: open it here first when the content has yet to be fetched. */
  createWindow(): Window | null {
    return this.window.open('', '_blank', WINDOW_FEATURES);
  }

  /** `noPrint` is for a document whose tail prints it. */
  print(
    title: string,
    body: string,
    style = '',
    target?: Window | null,
    tail = '',
    afterPrint?: () => void,
    noPrint = false,
  ): void {
    const sheet = target ?? this.createWindow();
    // The window was blocked. A frame always prints, so a tail that prints is left out.
    if (!sheet) return this.printWzIframe(title, body, style, null, noPrint ? '' : tail, afterPrint);
    // The person closed the window while the content was fetched.
    if (sheet.closed) return afterPrint?.();
    sheet.document.write(this.documentOf(title, body, style, tail));
    // Writing drops the window's handlers, and closing may load the document at once.
    sheet.onload = () => {
      if (!noPrint) sheet.print();
      afterPrint?.();
    };
    sheet.document.close();
  }

  /** Prints a whole page that the service has written, with its own styles. */
  printPage(html: string, target?: Window | null): void {
    const page = new DOMParser().parseFromString(html, 'text/html');
    const style = [...page.querySelectorAll('style')].map(({ textContent }) => textContent).join('\n');
    // Their addresses were meant for the page's own place.
    for (const picture of page.images) picture.setAttribute('src', picture.src);
    this.print(page.title, page.body.innerHTML, style, target);
  }

  /** Prints without a window of its own. */
  printWzIframe(title: string, body: string, style = '', _target?: Window | null, tail = '', afterPrint?: () => void): void {
    const frame = this.window.document.createElement('iframe');
    const address = URL.createObjectURL(new Blob([this.documentOf(title, body, style, tail)], { type: 'text/html' }));
    frame.title = title;
    // Out of sight, but laid out: some browsers print a hidden frame blank.
    frame.style.cssText = 'position: fixed; top: 0; opacity: 0; pointer-events: none';
    frame.src = address;
    frame.onload = () => {
      const sheet = frame.contentWindow!;
      // Set first: some browsers return from printing only after this event.
      sheet.onafterprint = () => {
        frame.remove();
        URL.revokeObjectURL(address);
        afterPrint?.();
      };
      // Called during the load, Firefox prints later, and drops the sheet without a word when another one is being printed then.
      setTimeout(() => sheet.print());
    };
    this.window.document.body.append(frame);
  }

  getPrintStyle(style = ''): string {
    return BASE_STYLE + style;
  }

  private documentOf(title: string, body: string, style: string, tail: string): string {
    const markup = createDOMPurify(window).sanitize(body, { FORCE_BODY: true, ALLOWED_URI_REGEXP: HARMLESS_ADDRESS });
    // Callers give their styles with or without the element around them; nothing in them may end it.
    const rules = this.getPrintStyle(style.replace(/<\/?style[^>]*>/gi, '')).replaceAll('</', '<\\/');
    return [
      `<!doctype html><html><head><meta charset="utf-8"><base href="${escapeHtml(this.window.document.baseURI)}">`,
      `<style>${rules}</style><title>${escapeHtml(title)}</title></head>\n`,
      `<body dir="${this.translate.isLtr ? 'ltr' : 'rtl'}">${markup}</body>${tail}</html>`,
    ].join('');
  }
}
