import { Injectable } from '@angular/core';
import { InterpolationContext, InterpolationParameters, TranslateParser } from '@ngx-translate/core';
import { IntlMessageFormat } from 'intl-messageformat';
import { defaultLanguage } from './languages';

/** Fills the values into a text: `{name}`, `{count, plural, …}`, `{kind, select, …}`. */
@Injectable({ providedIn: 'root' })
export class MessageParser extends TranslateParser {
  private readonly formats = new Map<string, IntlMessageFormat>();

  interpolate(text: string, values?: InterpolationParameters, context?: InterpolationContext): string {
    if (!/\{|''/.test(text)) return text;
    const result = this.formatOf(text, context?.lang ?? defaultLanguage.shortCode).format(withoutGaps(values));
    return Array.isArray(result) ? result.join('') : String(result);
  }

  private formatOf(text: string, language: string): IntlMessageFormat {
    const key = `${language} ${text}`;
    let format = this.formats.get(key);
    // Tags stay as they are: some texts hold a link. Digits are the same ones as elsewhere on the page.
    if (!format) this.formats.set(key, (format = new IntlMessageFormat(text, `${language}-u-nu-latn`, undefined, { ignoreTag: true })));
    return format;
  }
}

/** A value that the caller left out shows as nothing, and not as a failure of the whole page. */
function withoutGaps(values: InterpolationParameters = {}): InterpolationParameters {
  return new Proxy(values, { has: () => true });
}
