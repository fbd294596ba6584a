import { formatDate } from '@angular/common';
import { inject, Injectable, LOCALE_ID } from '@angular/core';
import { Dates } from '../constants/formats';
import { Globals } from '../state/globals';
import { defaultLanguage } from '../translate/languages';
import { TranslateService } from '../translate/translate.service';
import { DateInput, DateUtility } from '../utilities/date.utility';
import { toFrameworkPattern, writeDate } from './date-pattern';

/** Without any settings, the framework's own form. */
const UNSET = 'mediumDate';

/** Writes dates and times the way the church has chosen. */
@Injectable({ providedIn: 'root' })
export class DateFormatService extends DateUtility {
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private readonly locale = inject(LOCALE_ID);

  get dateStringFormat(): string | undefined {
    return (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)?.DateStringFormat;
  }

  get timeFormat(): string {
    const { currentUserSettingsVm, ApplicationSettings } = this.globals;
    const format = currentUserSettingsVm?.TimeStringFormat || ApplicationSettings?.TimeStringFormat || Dates.time12HFormat;
    return format.replace(' tt', ' a');
  }

  getDateFormat(value: DateInput | null | undefined, format?: string): string {
    return this.getFormat(value, format || this.dateStringFormat, format?.includes('MMM'));
  }

  getTimeFormat(value: DateInput | null | undefined): string {
    return this.getFormat(value, this.timeFormat, true);
  }

  getDateTimeFormat(value: DateInput | null | undefined): string {
    return [this.getDateFormat(value), this.getTimeFormat(value)].join(' ').trim();
  }

  /** `inOwnLanguage` names months, days and the halves of the day in the person's language. A text that is no date stays as it is. */
  getFormat(value: DateInput | null | undefined, format: string | undefined, inOwnLanguage = false): string {
    if (!value) return '';
    const date: Date | string | number = this.parseJsonDate(value);
    if (typeof date === 'string') return date;
    if (!format) return formatDate(date, UNSET, this.locale);
    if (inOwnLanguage) return writeDate(new Date(date), format, this.culture);
    return formatDate(date, toFrameworkPattern(format), this.locale);
  }

  /** A changed format applies at once, without loading the settings again. */
  updateFormat(format: string): void {
    for (const settings of [this.globals.currentUserSettingsVm, this.globals.ApplicationSettings]) {
      if (settings) settings.DateStringFormat = format;
    }
  }

  /** The person's language and country, such as "ar-EG". */
  get culture(): string {
    return (this.translate.getLanguageOptions() ?? defaultLanguage).longCode;
  }
}
