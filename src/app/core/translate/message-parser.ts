import { Injectable } from '@angular/core';
import { InterpolationContext, InterpolationParameters, TranslateParser } from '@ngx-translate/core';
import { defaultLanguage } from './languages';

/** Text with whole pairs of braces in it, so many deep. */
const nested = (depth: number): string => (depth ? `(?:[^{}]|\\{${nested(depth - 1)}\\})*` : '[^{}]*');

const VALUE = new RegExp(`\\{\\s*(\\w+)\\s*(?:,\\s*(plural|select)\\s*,(${nested(4)}))?\\}`, 'g');
const CASE = new RegExp(`(=?\\w+)\\s*\\{(${nested(3)})\\}`, 'g');

/** Fills the values into a text: `{name}`, `{count, plural, one{# person} other{# people}}`, `{kind, select, …}`. */
@Injectable({ providedIn: 'root' })
export class MessageParser extends TranslateParser {
  /** A value that the caller left out shows as nothing. */
  interpolate(text: string, values: InterpolationParameters = {}, context?: InterpolationContext): string {
    const language = context?.lang ?? defaultLanguage.shortCode;
    return text.replace(VALUE, (_, name: string, kind: string | undefined, cases: string) => {
      const value = values[name];
      return kind ? this.interpolate(caseOf(value, kind, cases, language), values, context) : String(value ?? '');
    });
  }
}

function caseOf(value: unknown, kind: string, cases: string, language: string): string {
  const texts = new Map([...cases.matchAll(CASE)].map(([, key, text]) => [key, text]));
  const other = texts.get('other') ?? '';
  if (kind === 'select') return texts.get(String(value)) ?? other;
  const count = Number(value);
  const text = texts.get(`=${count}`) ?? texts.get(new Intl.PluralRules(language).select(count)) ?? other;
  // Digits are the same ones as elsewhere on the page.
  return text.replaceAll('#', count.toLocaleString(`${language}-u-nu-latn`));
}
