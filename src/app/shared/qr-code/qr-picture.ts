import encodeQR from 'qr';

/** The picture has at least this many pixels for each one on the screen, so that it prints sharp. */
const SCALE = 4;

/** White of its own for a code on the screen: a phone may darken the page, and the code's outer ring would be lost in it. */
export const BORDER = 12;

/** The code as a PNG data address, to be shown `size` pixels wide with a white border of `border` pixels. */
export function qrPicture(value: string | number, size: number, border = 0, level: 'low' | 'medium' = 'low'): string {
  // The encoder always adds a ring of its own.
  const withoutRing = <Item>(items: Item[]) => items.slice(1, -1);
  const rows = withoutRing(encodeQR(String(value), 'raw', { ecc: level, border: 1 })).map(withoutRing);
  const square = Math.ceil((size * SCALE) / rows.length);
  const margin = border * SCALE;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = rows.length * square + 2 * margin;
  const pen = canvas.getContext('2d')!;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.fillStyle = '#000';
  rows.forEach((row, y) =>
    row.forEach((isDark, x) => isDark && pen.fillRect(margin + x * square, margin + y * square, square, square)),
  );
  return canvas.toDataURL('image/png');
}
