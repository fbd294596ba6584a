import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, Resolve } from '@angular/router';
import { catchError, defaultIfEmpty, EMPTY, forkJoin, from, ignoreElements, Observable, of, switchMap } from 'rxjs';
import { ScriptService } from '../scripts/script.service';
import { LocalStoreManager } from '../storage/local-store-manager';
import { defaultLanguage, LanguageOption } from './languages';
import { TranslateService } from './translate.service';

/** Puts a language into force: one that the address names, or one from the settings. */
@Injectable({ providedIn: 'root' })
export class LanguageSwitcherResolver implements Resolve<unknown> {
  private readonly translate = inject(TranslateService);
  private readonly scripts = inject(ScriptService);
  private readonly store = inject(LocalStoreManager);

  resolve(route: ActivatedRouteSnapshot): Observable<unknown> {
    const code: string | null = route.params['lang'] ?? route.queryParamMap.get('lang');
    // The router takes a resolver that ends without a value for a refusal.
    return (code ? this.langSwitcher(code) : EMPTY).pipe(defaultIfEmpty(null));
  }

  langSwitcher(code: string): Observable<never> {
    return this.init(this.translate.optionOf(code) ?? this.translate.getLanguageOptions());
  }

  /** Completes when the language is in force. `isLent`: in this tab alone, and only until another one is chosen. */
  init(option: LanguageOption = defaultLanguage, isLent = false): Observable<never> {
    const { shortCode } = option;
    const stored = isLent ? of(this.store.lendLanguage(shortCode)) : from(this.translate.setLanguage(shortCode));
    const scripts = this.scripts.loadScripts(...option.scriptsToLoad).pipe(catchError(() => EMPTY));
    return forkJoin([stored, scripts.pipe(defaultIfEmpty(undefined))]).pipe(
      switchMap(() => {
        this.translate.switchViewDirection(option.dir === 'rtl');
        // A language's file has the English text wherever it lacks its own, so English loads only when the file fails.
        return this.translate.use(option.shortCode).pipe(catchError(() => this.fallBack()));
      }),
      ignoreElements(),
    );
  }

  private fallBack(): Observable<unknown> {
    const { shortCode } = defaultLanguage;
    return forkJoin([this.translate.setDefaultLang(shortCode), this.translate.use(shortCode)]);
  }
}
