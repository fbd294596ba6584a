import { languages } from '@app/core/translate/languages';
import { say, Text, Values } from './text';

export type Say = (text: Text, values?: Values) => string;

/**
 * What somebody has written; nothing for the program's own text that came back unchanged, in whatever language. So that
 * text isn't kept in the language of whoever saved the page, and everybody reads it in their own.
 */
export function ownWords(written: string, usual: (say: Say) => string): string {
  const isUsual = languages.some(
    ({ shortCode }) => spaced(usual((text, values) => say(text, shortCode, values))) === spaced(written),
  );
  return isUsual ? '' : written;
}

/** For a file that somebody else may have downloaded, in whatever language. */
export const inEachLanguage = (text: Text): string[] => languages.map(({ shortCode }) => say(text, shortCode));

function spaced(text: string): string {
  return text.replace(/(\s|&nbsp;)+/g, ' ').trim();
}
