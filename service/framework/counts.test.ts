/*
 * Fills a language's texts and translated service sentences with 0, 1, 2, 5 and 21, picks the
 * words that stand right behind the number and compares them between the counts. A word that stays
 * the same where the language should bend it is a fault. Faults are gathered in one list, so a
 * failure shows them together.
 */
import { fillText } from '@app/core/translate/fill-text';
import { textsOf } from '../../tools/texts.mjs';
import { flatten, serviceSentences, translatedSentences } from '../../tools/translations.mjs';

/** Values that count the things behind them. */
const COUNTS =
  /^(count\w*|length|daysCount|days|years|age|total|needed|credit|minutes|hours|messages|failed|missed|left|known|added)$/;

/** The words of each language that are the same behind every number. */
const UNCHANGING: Record<string, string> = {
  ar: 'من أخرى فأكثر س د',
  da: 'af til i tjekket vises år forslag tegn t min',
  de: 'von weitere insgesamt frei ausgewählt AUSGEWÄHLT eingecheckt eingeteilt Zeichen Std Min',
  es: 'de por más h min',
  fr: 'sur voix h min',
  it: 'su h min',
  pt: 'de por h min',
  ro: 'din h min',
  ru: 'из человек ч мин',
};

const sentences = serviceSentences();

it.each(Object.keys(UNCHANGING))('%s bends what is counted, as behind 0, 1, 2, 5 and 21', (language) => {
  const texts: [string, string][] = [...flatten(textsOf(language)), ...translatedSentences(language, sentences)];
  const unchanging = UNCHANGING[language].split(' ');
  const faults = texts.flatMap(([key, text]) => {
    const names = [...text.matchAll(/\{\s*(\w+)\s*[,}]/g)].map(([, name]) => name).filter((name) => COUNTS.test(name));
    // "Every {days}" names weekdays.
    if (!names.length || key.endsWith('.every')) return [];
    const [none, one, two, five, many] = [0, 1, 2, 5, 21].map((count) => {
      const values = { ...Object.fromEntries(names.map((name) => [name, count])), isMultiple: count > 1 };
      const filled = fillText(text, values, language).replace(/<[^>]+>/g, '');
      // The lookbehind keeps a count from matching inside a longer number: the 1 in "21 days" is
      // passed over.
      const behind = new RegExp(`(?<![\\d.,])${count}\\s+(\\p{L}[\\p{L}\\p{M}]*)`, 'gu');
      return { filled, words: [...filled.matchAll(behind)].map(([, word]) => word).filter((word) => !unchanging.includes(word)) };
    });
    // "1 day" and "5 days" share no word and pass; "1 days" and "5 days" share one. Words of
    // UNCHANGING are dropped before, or "1 von" and "5 von" would count as a fault.
    const isSame = (a: typeof one, b: typeof one) => a.words.some((word) => b.words.includes(word));
    return [
      ...(none.filled ? [] : [`${key}: nothing for 0`]),
      ...(isSame(one, five) ? [one.filled] : []),
      // Romanian puts "de" behind 21, Arabic the singular; and two things are one word there.
      ...(/ar|ro/.test(language) && isSame(five, many) ? [five.filled] : []),
      ...(language === 'ar' && two.words.length ? [two.filled] : []),
    ];
  });
  expect(faults).toEqual([]);
});
