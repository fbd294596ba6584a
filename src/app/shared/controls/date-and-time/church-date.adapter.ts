import { inject, Injectable } from '@angular/core';
import { NativeDateAdapter } from '@angular/material/core';
import { Globals } from '@app/core/state/globals';
import { defaultLanguage } from '@app/core/translate/languages';
import { TranslateService } from '@app/core/translate/translate.service';

/** Calendars in the person's language that begin on the church's first day of the week. */
@Injectable()
export class ChurchDateAdapter extends NativeDateAdapter {
  private readonly globals = inject(Globals);

  constructor() {
    super();
    const { longCode } = inject(TranslateService).getLanguageOptions() ?? defaultLanguage;
    // The digits of the program's other dates.
    this.setLocale(`${longCode}-u-nu-latn`);
  }

  override getFirstDayOfWeek(): number {
    return this.globals.firstDayOfTheWeek;
  }
}
