const MARKUP: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => MARKUP[character]);
}

/** For a text that is shown as HTML: what a person typed into one of its values is never markup. */
export function escapeValues<T extends object>(values: T | undefined): T | undefined {
  if (!values) return values;
  const escaped = Object.entries(values).map(([name, value]) => [name, typeof value === 'string' ? escapeHtml(value) : value]);
  return Object.fromEntries(escaped) as T;
}
