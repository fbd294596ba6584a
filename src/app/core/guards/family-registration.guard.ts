import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, Router } from '@angular/router';
import { Actions } from '../constants/actions';
import { QueryStrings } from '../constants/addresses';
import { isEntryOfRefused } from '../navigation/refused-entry';
import { Globals } from '../state/globals';
import { defaultLanguage } from '../translate/languages';
import { TranslateService } from '../translate/translate.service';

/** The standard registration page; a church that designed its own gets that one, in its language. */
@Injectable({ providedIn: 'root' })
export class FamilyRegistrationGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);

  canActivate(route: ActivatedRouteSnapshot): boolean {
    const settings = this.globals.ApplicationSettings;
    if (!settings?.IsCustomRegistrationEnabled) return true;
    const { shortCode } = this.translate.getLanguageOptions(settings.Language) ?? defaultLanguage;
    const churchId = route.params[QueryStrings.churchId];
    const page = [`/${shortCode}${Actions.CustomRegister.pageUrl}`, ...(churchId ? [churchId] : [])];
    void this.router.navigate(page, { replaceUrl: isEntryOfRefused(this.router) });
    return false;
  }
}
