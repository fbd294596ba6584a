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

  /** Bare numbers: the mark that some languages add to a day ("14日") has no room in a cell. */
  override getDateNames(): string[] {
    return super.getDateNames().map((name) => name.replace(/\D/g, ''));
  }

  override getFirstDayOfWeek(): number {
    return this.globals.firstDayOfTheWeek;
  }
}
