/** Text with whole pairs of braces in it, so many deep. */
const nested = (depth: number): string => (depth ? `(?:[^{}]|\\{${nested(depth - 1)}\\})*` : '[^{}]*');

const VALUE = new RegExp(`\\{\\s*(\\w+)\\s*(?:,\\s*(plural|select)\\s*,(${nested(4)}))?\\}`, 'g');
const CASE = new RegExp(`(=?\\w+)\\s*\\{(${nested(3)})\\}`, 'g');

/**
 * Fills the values into a text: `{name}`, `{count, plural, one{# person} other{# people}}`, `{kind, select, …}`.
 * What the caller left out shows as `missing` says, or as nothing.
 */
export function fillText(
  text: string,
  values: Record<string, unknown>,
  language: string,
  missing: (placeholder: string) => string = () => '',
): string {
  return text.replace(VALUE, (placeholder, name: string, kind: string | undefined, cases: string) => {
    const value = values[name];
    return kind
      ? fillText(caseOf(value, kind, cases, language), values, language, missing)
      : inPlace(String(value ?? missing(placeholder)), language);
  });
}

/** Behind Arabic letters "$25" would show its sign on the other side. */
function inPlace(value: string, language: string): string {
  return language === 'ar' && /^\p{Sc}\d/u.test(value) ? `\u200E${value}` : value;
}

function caseOf(value: unknown, kind: string, cases: string, language: string): string {
  const texts = new Map([...cases.matchAll(CASE)].map(([, key, text]) => [key, text]));
  const other = texts.get('other') ?? '';
  if (kind === 'select') return texts.get(String(value)) ?? other;
  const count = Number(value);
  const text = texts.get(`=${count}`) ?? texts.get(new Intl.PluralRules(language).select(count)) ?? other;
  // Digits are the same ones as elsewhere on the page.
  return text.replaceAll('#', count.toLocaleString(`${language}-u-nu-latn`));
}
