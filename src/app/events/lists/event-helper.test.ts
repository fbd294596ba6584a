import { Injector } from '@angular/core';
import { FrequencyType } from '@app/core/enums/enums';
import { MessageParser } from '@app/core/translate/message-parser';
import { TranslateService } from '@app/core/translate/translate.service';
import de from '../../../texts/de/calendar.json';
import en from '../../../texts/en/calendar.json';
import italian from '../../../texts/it/calendar.json';
import ru from '../../../texts/ru/calendar.json';
import { EventHelper } from './event-helper';

const texts: Record<string, unknown> = { de, en, it: italian, ru };
const parser = new MessageParser();

function helperIn(language: string): EventHelper {
  const text = (key: string) => key.split('.').reduce((level, name) => (level as Record<string, unknown>)[name], texts[language]);
  const translate = {
    getCurrentLanguage: () => language,
    instant: (key: string, values: object) => parser.interpolate(text(key) as string, { ...values }, { lang: language }),
    listOf: TranslateService.prototype.listOf,
  };
  return Injector.create({ providers: [EventHelper, { provide: TranslateService, useValue: translate }] }).get(EventHelper);
}

describe('how an event repeats', () => {
  it.each([
    ['en', 'Sunday,Wednesday', FrequencyType.Weekly, 1, 'Every Sunday, Wednesday'],
    ['en', 'Sunday,Wednesday', FrequencyType.Weekly, 2, 'Every 2 Weeks On Sunday, Wednesday'],
    ['en', 'Last, Friday', FrequencyType.Monthly, 1, 'Every Last Friday'],
    ['de', 'Sunday,Wednesday', FrequencyType.Weekly, 1, 'Jeden Sonntag und Mittwoch'],
    ['de', 'First,Sunday', FrequencyType.Monthly, 1, 'Jeden ersten Sonntag im Monat'],
    ['it', 'First,Sunday', FrequencyType.Monthly, 1, 'La prima domenica del mese'],
    ['it', 'First,Monday', FrequencyType.Monthly, 1, 'Il primo lunedì del mese'],
    ['it', 'Last,Thursday', FrequencyType.Monthly, 1, "L'ultimo giovedì del mese"],
    ['ru', 'Last,Friday', FrequencyType.Monthly, 1, 'По последним пятницам месяца'],
  ])('%s: "%s"', (language, days, type, weeks, expected) => {
    expect(helperIn(language).setPartOneTranslatedValues(days, type, weeks)).toBe(expected);
  });
});
