const ZERO = 0x0660;

/** Letters that people type in place of each other, in the order in which they are made alike. */
const LETTER_FORMS: readonly (readonly [RegExp, string | ((letter: string) => string)])[] = [
  [/[\u0622\u0623\u0625]/g, '\u0627'], // alef with madda or hamza: alef
  [/\u0629/g, '\u0647'], // teh marbuta: heh
  [/\u0624/g, '\u0648'], // waw with hamza: waw
  [/[\u0686\uFB7C\uFB7D]/g, '\u062C'], // tcheh: jeem
  [/[\u06A4\uFB6C\uFB6D]/g, '\u0641'], // veh: feh
  [/\u064A$/, '\u0649'], // yeh at the end: alef maksura
  [/[\u0660-\u0669]/g, (digit) => String(digit.charCodeAt(0) - ZERO)],
];

/** Makes texts alike for searches, whatever form of a letter was typed. */
export class SpellingUtility {
  removeDiacritic(word: string | null | undefined): string {
    const typed = (word ?? '').toLowerCase().trim();
    return LETTER_FORMS.reduce((text, [from, to]) => text.replace(from, to as string), typed);
  }

  sentenceCorrector(text: string | null | undefined): string {
    return (text ?? '')
      .split(/\s+/)
      .map((word) => this.removeDiacritic(word))
      .join(' ');
  }
}

const spelling = new SpellingUtility();

const PLAIN_LETTERS: Record<string, string> = { ß: 'ss', ø: 'o', ł: 'l', đ: 'd', æ: 'ae', œ: 'oe', ı: 'i', '\u0649': '\u064A' };

/**
 * What a keyboard without accents types: "Zoë Łuczak" as "zoe luczak". A phone types "O'Brien" with another apostrophe.
 * An alef maksura becomes a yeh again: the word may go on after the one typed last. A hamza over a yeh is left out by many.
 */
export function withoutAccents(text: string): string {
  if (/^[\0-&(-\x7f]*$/.test(text)) return text;
  return text
    .normalize('NFD')
    .replace(/['\u2018\u2019\u02BC\u0300-\u036F\u0640\u064B-\u0655]/g, '')
    .replace(/[ßøłđæœı\u0649]/g, (letter) => PLAIN_LETTERS[letter]);
}

/** "Abdel Messih" is written as one word or as two. */
const joined = (text: string) => text.replace(/(^|\s)\u0639\u0628\u062F\s+(?=\S)/g, '$1\u0639\u0628\u062F');

/** The same for every way in which a name may be typed. Phones write a blank behind a suggested word. */
export const plainText = (text: string) => joined(withoutAccents(spelling.sentenceCorrector(text).trim()));

const NO_CHARACTERS = /[^\p{Script=Han}\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}]+/gu;

/**
 * Finds a cleaned name by a cleaned text: where the text stands in it, or where each typed word begins one of its words.
 * So "maria lopez" and "lopez, maria" find "María del Carmen López". Chinese, Japanese and Korean names are typed as one word that
 * begins with the surname: "김민수" finds "민수 김".
 */
export function typedTest(typed: string): (name: string) => boolean {
  const plain = withoutAccents(typed);
  const joinedPlain = joined(plain);
  const spellings = [...new Set([plain, joinedPlain])]
    .map((text) => text.split(/[\s,-]+/).filter(Boolean))
    .filter((words) => words.length);
  const isOfCharacters = !!typed.trim() && typed.trim().search(NO_CHARACTERS) < 0;
  // Chinese names are also written without a blank, so that any of their characters may begin the surname.
  const asOneWord =
    isOfCharacters && new RegExp(`(^|\\P{Script=Hangul})${[...plain.replace(NO_CHARACTERS, '')].join(' ?')}`, 'u');
  return (name) => {
    if (name.includes(typed)) return true;
    const plainName = withoutAccents(name);
    if (asOneWord && asOneWord.test(`${plainName} ${plainName}`.replace(NO_CHARACTERS, ' '))) return true;
    const joinedName = joined(plainName);
    if (plain && joinedName.includes(joinedPlain)) return true;
    const begun = ` ${plainName} ${joinedName}`.replaceAll('-', ' ');
    return spellings.some((words) => words.every((word) => begun.includes(` ${word}`)));
  };
}

export function holdsTyped(name: string, typed: string): boolean {
  return typedTest(typed)(name);
}

/** Whether an option is hidden while `filter` is typed: neither its letters nor their usual variants hold the filter. */
export function isTextFilteredOut(text: string | null | undefined, filter: string | null | undefined): boolean {
  if (!filter?.trim()) return false;
  const shown = (text ?? '').toLowerCase();
  return (
    !shown.includes(filter.toLowerCase()) && !holdsTyped(spelling.sentenceCorrector(shown), spelling.sentenceCorrector(filter))
  );
}
