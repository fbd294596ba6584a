import { inject, NgZone } from '@angular/core';
import { lastValueFrom } from 'rxjs';
import { WINDOW } from '../settings/window';
import { LanguageSwitcherResolver } from './language-switcher.resolver';

/** For developers and their pictures: `showLanguage('ar')` changes the language of the page as it stands, open dialogs included. */
export function offerShowLanguage(): void {
  const [languages, zone] = [inject(LanguageSwitcherResolver), inject(NgZone)];
  const showLanguage = (code: string) => zone.run(() => lastValueFrom(languages.langSwitcher(code), { defaultValue: null }));
  Object.assign(inject(WINDOW), { showLanguage });
}
