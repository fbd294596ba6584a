const FORMAT = /<\/?(?:strong|em|u|span|a)\b[^>]*>/g;
const FORMATTED = new RegExp(`\\[((?:\\w|${FORMAT.source})+)\\]`, 'g');

/** A double click leaves the brackets out: with the name alone in bold, everybody would be sent "[FIRST_NAME]". */
export function wholePlaceholders(html: string): string {
  return html.replace(FORMATTED, (_, name: string) => {
    const tags = name.match(FORMAT) ?? [];
    const [before, after] = [false, true].map((isEnd) => tags.filter((tag) => tag.startsWith('</') === isEnd).join(''));
    return `${before}[${name.replace(FORMAT, '')}]${after}`;
  });
}
