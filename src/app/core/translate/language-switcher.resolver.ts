import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, Resolve } from '@angular/router';
import { catchError, defaultIfEmpty, EMPTY, forkJoin, from, ignoreElements, Observable, switchMap } from 'rxjs';
import { ScriptService } from '../scripts/script.service';
import { defaultLanguage, LanguageOption } from './languages';
import { TranslateService } from './translate.service';

/** Puts a language into force: one that the address names, or one from the settings. */
@Injectable({ providedIn: 'root' })
export class LanguageSwitcherResolver implements Resolve<unknown> {
  private readonly translate = inject(TranslateService);
  private readonly scripts = inject(ScriptService);

  resolve(route: ActivatedRouteSnapshot): Observable<unknown> {
    const code: string | null = route.params['lang'] ?? route.queryParamMap.get('lang');
    // The router takes a resolver that ends without a value for a refusal.
    return (code ? this.langSwitcher(code) : EMPTY).pipe(defaultIfEmpty(null));
  }

  langSwitcher(code: string): Observable<never> {
    return this.init(this.translate.optionOf(code) ?? this.translate.getLanguageOptions());
  }

  /** Completes when the language is in force. */
  init(option: LanguageOption = defaultLanguage): Observable<never> {
    const stored = from(this.translate.setLanguage(option.shortCode));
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
