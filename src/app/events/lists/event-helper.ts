import { inject, Injectable } from '@angular/core';
import { FrequencyType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { EventHeaderVm } from '../records/event-views';

/** Says in the current language how an event repeats. */
@Injectable({ providedIn: 'root' })
export class EventHelper {
  private readonly translate = inject(TranslateService);

  /** The service names days in English: "Sunday,Monday" for weekly events, "Last,Friday" for monthly ones. */
  setPartOneTranslatedValues(text: string | null, type: FrequencyType, weeksInterval?: number): string {
    const pieces = (text ?? '').split(',').map((piece) => piece.trim().toLowerCase());
    switch (type) {
      case FrequencyType.Weekly: {
        const days = this.translate.listOf(pieces.map((day) => this.translate.instant('events.repeatDay', { day })));
        return this.translate.instant(weeksInterval === 2 ? 'schedulePage.recurrenceTypeTwoWeeksHeader' : 'common.every', {
          days,
        });
      }
      case FrequencyType.Monthly:
        return this.translate.instant('events.everyMonthOn', { index: pieces[0], day: pieces[1] });
      case FrequencyType.Daily:
      case FrequencyType.None:
        return text ?? '';
      default:
        return '';
    }
  }

  getRecurrenceTypeName({
    RecurrenceType: type,
    WeeksInterval,
  }: Pick<EventHeaderVm, 'RecurrenceType' | 'WeeksInterval'>): string {
    if (type === FrequencyType.None) return this.translate.instant('schedulePage.recurrenceTypeNone');
    const kind = type === FrequencyType.Weekly && WeeksInterval === 2 ? FrequencyType.Every2Weeks : type;
    return this.translate.recurrenceTypes.find(({ Key }) => Key === kind)?.Value ?? '';
  }
}
