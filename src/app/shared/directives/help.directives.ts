import { Directive, inject, Input } from '@angular/core';
import { WINDOW } from '@app/core/settings/window';
import { TranslateService } from '@app/core/translate/translate.service';

/** What the help pop-up of the signed-in area puts on the page. */
interface HelpGlobals {
  loadHelpModalByCode?: (code: string, language: string | null) => void;
  loadHelpModalByKey?: (key: string) => void;
}

/** A click opens the help with this code, in the current language. */
@Directive({ selector: '[data-internalid]', host: { '(click)': 'open()' } })
export class InternalIdHelpDirective {
  @Input('data-internalid') internalid = '';
  private readonly window = inject<Window & HelpGlobals>(WINDOW);
  private readonly translate = inject(TranslateService);

  open(): void {
    this.window.loadHelpModalByCode?.(this.internalid, this.translate.getCurrentLanguage());
  }
}

/** A click opens the help with this key. */
@Directive({ selector: '[data-helpIcon]', host: { '(click)': 'open()' } })
export class HelpIconDirective {
  @Input('data-helpIcon') helpIconKey = '';
  private readonly window = inject<Window & HelpGlobals>(WINDOW);

  open(): void {
    this.window.loadHelpModalByKey?.(this.helpIconKey);
  }
}
