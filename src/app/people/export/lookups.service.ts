import { inject, Injectable } from '@angular/core';
import { BirthdateFormat, FamilyNameFormat } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';

export interface FormatChoice<Format extends number = number> {
  Key: Format;
  Value: string;
  examples: string[];
}

/** The ways to write a birth date and a family's name, in the current language. */
@Injectable({ providedIn: 'root' })
export class LookupsService {
  private readonly translate = inject(TranslateService);
  private readonly dates = inject(DateFormatService);

  get birthdateFormatsList(): FormatChoice<BirthdateFormat>[] {
    const text = (key: string): string => this.translate.instant(key);
    const today = new Date();
    return [
      { Key: BirthdateFormat.FullDate, Value: text('exportDialog.fullDate'), examples: [this.dates.getDateFormat(today)] },
      { Key: BirthdateFormat.Age, Value: text('report.age'), examples: [text('exportDialog.ageExample')] },
      {
        Key: BirthdateFormat.MonthAndDay,
        Value: text('exportDialog.monthAndYear'),
        examples: [this.dates.getFormat(today, 'dd MMM', true)],
      },
    ];
  }

  readonly familyNameFormatsList: FormatChoice<FamilyNameFormat>[] = [
    {
      Key: FamilyNameFormat.PrimaryFirstSpouseFirstLast,
      Value: 'John & Mary Smith',
      examples: ['John & Mary Smith', 'Mark & Anna Hill'],
    },
    {
      Key: FamilyNameFormat.LastPrimaryFirstSpouseFirst,
      Value: 'Smith, John & Mary',
      examples: ['Smith, John & Mary', 'Hill, Mark & Anna'],
    },
  ];
}
