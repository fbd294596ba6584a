import { Pipe, PipeTransform } from '@angular/core';
import { escapeHtml } from '@app/core/translate/escape-values';
import { escapedForPattern } from '@app/core/utilities/escaped-for-pattern';

@Pipe({ name: 'pnTrimString' })
export class PnTrimStringPipe implements PipeTransform {
  /** By " " to the first word, by "," to the first two parts. */
  transform(text: string | null | undefined, separator: string): string {
    if (!text) return '';
    const first = text.indexOf(separator, separator === ' ' ? 1 : 0);
    if (first < 0) return text;
    if (separator === ' ') return `${text.slice(0, first)}...`;
    const second = text.indexOf(separator, first + 1);
    return separator === ',' && second > 0 ? `${text.slice(0, second + 1)}...` : text;
  }
}

@Pipe({ name: 'pnHighlight' })
export class PnHighlightPipe implements PipeTransform {
  /** HTML in which the search text stands out; the text itself is never markup. */
  transform(text: string | null | undefined, search: string | null | undefined): string {
    const wanted = search?.trim();
    if (!wanted) return escapeHtml(text ?? '');
    const pieces = (text ?? '').split(new RegExp(`(${escapedForPattern(wanted)})`, 'i'));
    return pieces
      .map((piece, at) => (at % 2 ? `<span class="bold-text">${escapeHtml(piece)}</span>` : escapeHtml(piece)))
      .join('');
  }
}
