/** Also as word processors and mail programs write them: what is pasted may be sent before the library has renamed them. */
const NAME = '(?:strong|b|em|i|u|font|span|a)';
/** Whole tags alone: in older browsers, what looks like half of one may stand in a picture's title, and would become an `onerror`. */
const FORMAT = new RegExp(`</${NAME}>|<${NAME}(?: [\\w-]+="[^"]*")*>`, 'g');
const FORMATTED = new RegExp(`\\[((?:\\w|${FORMAT.source})+)\\]`, 'g');

/** A double click leaves the brackets out: with the name alone in bold, everybody would be sent "[FIRST_NAME]". */
export function wholePlaceholders(html: string): string {
  return html.replace(FORMATTED, (_, name: string) => {
    const tags = name.match(FORMAT) ?? [];
    const [before, after] = [false, true].map((isEnd) => tags.filter((tag) => tag.startsWith('</') === isEnd).join(''));
    return `${before}[${name.replace(FORMAT, '')}]${after}`;
  });
}
