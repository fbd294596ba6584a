import { BRANDS, DRAWINGS, ICONS, UNKNOWN_ICON } from './icon-names';

/** An icon's name, or its name and the letter of its style. */
export type IconReference = string | readonly string[];

/** The file of each style letter; a name alone is drawn in the regular style. */
const STYLES: Readonly<Record<string, string>> = { r: 'regular', l: 'light', s: 'fill', d: 'duotone' };

/** The address of an icon's drawing, or none for a name that nobody drew. */
export function drawingOf(icon: IconReference): string | undefined {
  const [name, style = 'r'] = typeof icon === 'string' ? [icon] : icon;
  if (style !== 'b' && ICONS[name]) return address(STYLES[style] ?? STYLES['r'], ICONS[name]);
  if (BRANDS[name]) return address('brands', BRANDS[name]);
  return DRAWINGS.includes(name) ? address('own', name) : undefined;
}

export const unknownDrawing = address(STYLES['r'], UNKNOWN_ICON);

function address(file: string, drawing: string): string {
  return `assets/icons/${file}.svg#${drawing}`;
}
