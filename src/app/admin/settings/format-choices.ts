import { MemberNameDisplayMode } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { dateFormats, FirstDayOfTheWeek, TimeFormatMode } from '../records/church-service-settings';

/** What the format section offers. */
export function formatChoices(translate: TranslateService, dates: DateFormatService) {
  const choice = (Key: number, textKey: string) => ({ Key, Value: translate.instant(textKey) });
  return {
    dateFormats: Object.entries(dateFormats).map(([mode, pattern]) => ({
      Key: Number(mode),
      // The marks keep a pattern from being turned round in a right-to-left page.
      Value: `\u2066${pattern} (${dates.getFormat(new Date(), pattern)})\u2069`,
    })),
    timeFormats: [
      choice(TimeFormatMode.TwelveHoursFormat, 'settingsPage.timeFormats.twelveHour'),
      choice(TimeFormatMode.TwentyFourHoursFormat, 'settingsPage.timeFormats.twentyFourHours'),
    ],
    firstDaysOfTheWeek: [
      choice(FirstDayOfTheWeek.Sunday, 'weekDays.sunday'),
      choice(FirstDayOfTheWeek.Monday, 'weekDays.monday'),
    ],
    nameFormats: [
      choice(MemberNameDisplayMode.FirstLast, 'settingsPage.firstNameLastName'),
      choice(MemberNameDisplayMode.LastFirst, 'settingsPage.lastNameFirstName'),
      choice(MemberNameDisplayMode.LastFirstMiddle, 'settingsPage.lastFirstMiddleName'),
    ],
  };
}
