import { whenIdle } from './when-idle';

const COLOR = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i;

/** One custom property by its name. */
export type ColorVariable = Record<string, string>;

interface Hsl {
  hue: number;
  saturation: number;
  lightness: number;
}

function hslOf(red: number, green: number, blue: number): Hsl {
  const max = Math.max(red, green, blue);
  const min = Math.min(red, green, blue);
  const range = max - min;
  const lightness = (max + min) / 2;
  if (range === 0) return { hue: 0, saturation: 0, lightness };
  const sixth = max === red ? (green - blue) / range : max === green ? (blue - red) / range + 2 : (red - green) / range + 4;
  return { hue: ((sixth + 6) % 6) * 60, saturation: range / (1 - Math.abs(2 * lightness - 1)), lightness };
}

/** The properties that the styles make every shade of a church's colour from; none for a text that is no colour. */
export function getColorVariables({ primary }: { primary: string | null | undefined }): ColorVariable[] {
  const digits = COLOR.exec(primary ?? '')?.slice(1);
  if (!digits) return [];
  const [red, green, blue] = digits.map((pair) => parseInt(pair, 16) / 255);
  const { hue, saturation, lightness } = hslOf(red, green, blue);
  const [h, s, l] = [`${Math.round(hue) % 360}`, `${Math.round(saturation * 100)}%`, `${Math.round(lightness * 100)}%`];
  return [
    { '--primary-hex': `#${digits.join('')}` },
    { '--primary': `hsl(${h}, ${s}, ${l})` },
    { '--primary-h': h },
    { '--primary-s': s },
    { '--primary-l': l },
  ];
}

export function applyDocumentColor(document: Document, color: string | null | undefined): void {
  for (const variable of getColorVariables({ primary: color })) {
    for (const [name, value] of Object.entries(variable)) document.documentElement.style.setProperty(name, value);
  }
}

/** The header's colour for the bars around the page: there, a church's colour is deepened for white text. */
export function headerColor(document: Document, color: string): string {
  const probe = document.body.appendChild(document.createElement('i'));
  probe.style.color = 'var(--primary-fill)';
  const shown = getComputedStyle(probe).color;
  probe.remove();
  const context = document.createElement('canvas').getContext('2d');
  if (!context) return color;
  // A colour that the browser can't draw with leaves the first one.
  for (const fill of [color, shown]) context.fillStyle = fill;
  context.fillRect(0, 0, 1, 1);
  const [red, green, blue] = context.getImageData(0, 0, 1, 1).data;
  return `#${[red, green, blue].map((part) => part.toString(16).padStart(2, '0')).join('')}`;
}

/** `withFrame`: the browser's own bars around the page take the colour too. */
export function applyAppColor(color: string | null | undefined, document: Document, withFrame = false): void {
  applyDocumentColor(document, color);
  if (!withFrame || !COLOR.test(color ?? '')) return;
  const frame = document.querySelector('meta[name="theme-color"]');
  whenIdle(() => frame?.setAttribute('content', headerColor(document, color!)));
}

/** Colours a public page from its address, which holds the digits without "#". */
export function applyLayoutColor(document: Document, color: string | null | undefined, isEmbed: boolean): void {
  applyAppColor(color ? `#${color.replace(/^#/, '')}` : null, document, !isEmbed);
}
