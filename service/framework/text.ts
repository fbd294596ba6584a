/** A sentence of the service in the languages it speaks; `{name}` stands for a value. */
export interface Text {
  en: string;
  ar: string;
}

export type Values = Record<string, string | number>;

/** Other languages read the English sentence. */
export function say(text: Text, language: string, values: Values = {}): string {
  const sentence = language === 'ar' ? text.ar : text.en;
  return sentence.replace(/\{(\w+)\}/g, (placeholder, name) => String(values[name] ?? placeholder));
}

/** Makes a text safe to stand in markup. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
}
