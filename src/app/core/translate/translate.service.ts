import { Directionality } from '@angular/cdk/bidi';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { InterpolationParameters, TranslateService as Texts } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { LocalStoreManager } from '../storage/local-store-manager';
import { escapeValues } from './escape-values';
import { defaultLanguage, LanguageOption, languages } from './languages';
import { TranslatedLists } from './translated-lists';

/** The program's texts, its current language and the direction of the page. */
@Injectable({ providedIn: 'root' })
export class TranslateService extends TranslatedLists {
  private readonly texts = inject(Texts);
  private readonly store = inject(LocalStoreManager);
  private readonly direction = inject(Directionality);
  private readonly document = inject(DOCUMENT);

  instant(key: string, params?: InterpolationParameters): string {
    return key ? this.texts.instant(key, params) : '';
  }

  /** For a text that is shown as HTML: the values filled in stay plain text. */
  instantHtml(key: string, params?: InterpolationParameters): string {
    return this.instant(key, escapeValues(params));
  }

  /** "Sunday, Wednesday" in English, and as the language joins its lists elsewhere: "Sonntag und Mittwoch". */
  listOf(names: string[]): string {
    const language = this.getCurrentLanguage() ?? defaultLanguage.shortCode;
    return new Intl.ListFormat(language, { type: language === 'en' ? 'unit' : 'conjunction' }).format(names);
  }

  get(key: string, params?: InterpolationParameters): Observable<string> {
    return this.texts.get(key, params);
  }

  use(code: string): Observable<unknown> {
    return this.texts.use(code);
  }

  reset(code: string): void {
    this.texts.resetLang(code);
  }

  setDefaultLang(code: string): Observable<unknown> {
    return this.texts.setFallbackLang(code);
  }

  /** Remembers the language; the caller reloads the page or applies it through `LanguageSwitcherResolver`. */
  setLanguage(code: string): Promise<void> {
    this.store.setLanguage(code);
    return this.store.setLanguageAsync(code);
  }

  getCurrentLanguage(): string | null {
    return this.store.getLanguage() ?? (this.texts.getCurrentLang() || null);
  }

  /** The option with the server's id, or with 0 the option of the stored language. */
  getLanguageOptions(id = 0): LanguageOption | undefined {
    return id ? languages.find((option) => option.id === id) : this.optionOf(this.getCurrentLanguage());
  }

  optionOf(code: string | null | undefined): LanguageOption | undefined {
    return languages.find((option) => option.shortCode === code?.toLowerCase());
  }

  get isArabicLang(): boolean {
    return this.getCurrentLanguage() === 'ar';
  }

  get isRtl(): boolean {
    return this.direction.value === 'rtl';
  }

  get isLtr(): boolean {
    return !this.isRtl;
  }

  switchViewDirection(rtl: boolean): void {
    const dir = rtl ? 'rtl' : 'ltr';
    const { body, documentElement } = this.document;
    for (const name of ['rtl', 'k-rtl']) body.classList.toggle(name, rtl);
    for (const name of ['ltr', 'k-ltr']) body.classList.toggle(name, !rtl);
    body.dir = documentElement.dir = dir;
    documentElement.lang = this.getCurrentLanguage() ?? documentElement.lang;
    if (this.direction.value === dir) return;
    this.direction.valueSignal.set(dir);
    this.direction.change.emit(dir);
  }
}
