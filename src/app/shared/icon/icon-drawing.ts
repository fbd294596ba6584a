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

const files = new Map<string, Promise<Document>>();

/** A style's file comes with the first icon that needs it; from then on a drawing is there before the next paint. */
export async function drawingAt({ file, id }: IconPlace): Promise<Element | null> {
  let loading = files.get(file);
  if (!loading) files.set(file, (loading = load(file)));
  return (await loading).getElementById(id);
}

async function load(file: string): Promise<Document> {
  try {
    const text = await (await fetch(`assets/icons/${file}.svg`)).text();
    return new DOMParser().parseFromString(text, 'image/svg+xml');
  } catch {
    // Without a connection there are no icons yet; the next one asks again.
    files.delete(file);
    return new Document();
  }
}
