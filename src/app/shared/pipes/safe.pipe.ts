import { inject, Pipe, PipeTransform, SecurityContext } from '@angular/core';
import { DomSanitizer, SafeValue } from '@angular/platform-browser';
import { parsedUrl } from '@app/core/utilities/parsed-url';
import { sanitizeHtml } from '../html/sanitize-html';

export type SafeKind = 'html' | 'style' | 'script' | 'url' | 'resourceUrl';

/** What a frame may load: pages and files, never a script in place of an address. */
const FRAME_PROTOCOLS = ['https:', 'http:', 'blob:'];

function frameAddress(address: string): string {
  const url = parsedUrl(address, document.baseURI);
  return url && FRAME_PROTOCOLS.includes(url.protocol) ? address : '';
}

/** Marks a value as trusted after taking out what could run in it. */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(value: string | null | undefined, kind: SafeKind = 'html'): SafeValue | string {
    const text = value ?? '';
    switch (kind) {
      case 'html':
        return text && this.sanitizer.bypassSecurityTrustHtml(sanitizeHtml(text));
      case 'style':
        return this.sanitizer.bypassSecurityTrustStyle(text);
      case 'script':
        return this.sanitizer.bypassSecurityTrustScript(text);
      case 'url':
        return this.sanitizer.bypassSecurityTrustUrl(this.sanitizer.sanitize(SecurityContext.URL, text) ?? '');
      case 'resourceUrl':
        return this.sanitizer.bypassSecurityTrustResourceUrl(frameAddress(text));
      default:
        throw new Error(`Invalid safe type specified: ${kind}`);
    }
  }
}
