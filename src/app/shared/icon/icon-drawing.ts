import { BRANDS, DRAWINGS, ICONS, UNKNOWN_ICON } from './icon-names';

/** An icon's name, or its name and the letter of its style. */
export type IconReference = string | readonly string[];

/** Where a drawing lies: the file of its style, and its id in there. */
export interface IconPlace {
  file: string;
  id: string;
}

/** The file of each style letter; a name alone is drawn in the regular style. */
const STYLES: Readonly<Record<string, string>> = { r: 'regular', l: 'light', s: 'fill', d: 'duotone' };

export const unknownIcon: IconPlace = { file: STYLES['r'], id: UNKNOWN_ICON };

/** None for a name that nobody drew. */
export function placeOf(icon: IconReference): IconPlace | undefined {
  const [name, style = 'r'] = typeof icon === 'string' ? [icon] : icon;
  if (style !== 'b' && ICONS[name]) return { file: STYLES[style] ?? STYLES['r'], id: ICONS[name] };
  if (BRANDS[name]) return { file: 'brands', id: BRANDS[name] };
  return DRAWINGS.includes(name) ? { file: 'own', id: name } : undefined;
}

const files = new Map<string, Promise<string>>();
const drawings = new Map<string, Element>();

/** A style's file comes with the first icon that needs it; from then on a drawing is there before the next paint. */
export async function drawingAt({ file, id }: IconPlace): Promise<Element | undefined> {
  let loading = files.get(file);
  if (!loading) files.set(file, (loading = load(file)));
  const text = await loading;
  const place = `${file} ${id}`;
  const drawing = drawings.get(place) ?? readDrawing(text, id);
  if (drawing) drawings.set(place, drawing);
  return drawing;
}

/** Reads this one alone: all that a file holds would keep a phone busy while it draws its first page. */
function readDrawing(text: string, id: string): Element | undefined {
  const start = text.indexOf(`<symbol id="${id}"`);
  if (start < 0) return undefined;
  const symbol = text.slice(start, text.indexOf('</symbol>', start));
  const read = new DOMParser().parseFromString(
    `<svg xmlns="http://www.w3.org/2000/svg">${symbol}</symbol></svg>`,
    'image/svg+xml',
  );
  return read.documentElement.firstElementChild ?? undefined;
}

async function load(file: string): Promise<string> {
  try {
    return await (await fetch(`assets/icons/${file}.svg`)).text();
  } catch {
    // Without a connection there are no icons yet; the next one asks again.
    files.delete(file);
    return '';
  }
}
