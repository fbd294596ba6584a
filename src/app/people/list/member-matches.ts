import { SpellingUtility, typedTest } from '@app/core/utilities/spelling.utility';
import { StringUtility } from '@app/core/utilities/string.utility';
import type { MemberRow } from './members-grid';

const spelling = new SpellingUtility();
const strings = new StringUtility();

/** Tells whom a typed text finds: by name, national id, mobile number or e-mail, as the server does it. */
export function memberMatcher(text: string): (row: MemberRow) => boolean {
  const typed = text.trim();
  const clean = spelling.sentenceCorrector(typed);
  const isNamed = typedTest(clean);
  return ({ CleanedFullName, FullName, SSN, Mobile, Email }) =>
    [CleanedFullName, FullName].some((name) => isNamed(name?.toLowerCase() ?? '') || name?.includes(typed)) ||
    (!!SSN && SSN.toLowerCase() === clean) ||
    strings.isMobileNumberContainsText(Mobile, clean) ||
    !!Email?.toLowerCase().includes(clean);
}
