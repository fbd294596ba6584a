/**
 * Holds culture codes and date patterns as plain strings; nothing is formatted here. Letter case
 * counts in the patterns: `MM` is the month and `mm` the minutes, so `dd/MM/yyyy` shows 9 January
 * 2024 as 09/01/2024.
 */
export const Culture = {
  arabicEgypt: 'ar-EG',
  englishUSA: 'en-US',
  frenchFrance: 'fr-FR',
  danishDenmark: 'da-DK',
  romanianRomania: 'ro-RO',
  spanishSpain: 'es-ES',
  russianRussia: 'ru-RU',
  germanGermany: 'de-DE',
  ItalianoItaly: 'it-IT',
} as const;

/** Formats as churches' settings store them; `dbDateFormat` alone is in the date library's letters. */
export const Dates = {
  time12HFormat: 'hh:mm tt',
  time24HFormat: 'HH:mm',
  dateFormat: 'dd/MM/yyyy',
  monthFormat: 'MMMM yyyy',
  dateDayMonthFormat: 'dd MMMM',
  dateMonthDayFormat: 'MMMM dd',
  dateDaySmallMonthFormat: 'dd MMM',
  yearFormat: 'yyyy',
  dbDateFormat: 'YYYY-MM-DD',
  usaDateFormat: 'MM/dd/yyyy',
  yearMonthDayDashedFormat: 'yyyy-MM-dd',
  dayMonthYearDashedFormat: 'dd-MM-yyyy',
} as const;
