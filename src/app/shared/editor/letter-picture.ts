import { dataUrlOf } from '../upload/file-content';

/** In pixels. A scanned page can still be read, and a photo fills a laptop's screen. */
const MOST_DOTS = 1400 * 1050;

/** In bytes. What is smaller, as logos and most screenshots of text, stays as sharp as it is. */
const SMALL = 500_000;

/**
 * A picture as a `data:` URL, for a text that holds its pictures. A photo as the phone has taken it would make the letter too long
 * to send, and each key would wait for it.
 */
export async function letterPicture(file: File): Promise<string> {
  const whole = await dataUrlOf(file);
  // What moves would stand still.
  if (file.size < SMALL || file.type === 'image/gif') return whole;
  const smaller = await drawSmaller(whole, file.type === 'image/png').catch(() => whole);
  return smaller.length < whole.length ? smaller : whole;
}

async function drawSmaller(address: string, mayHaveGaps: boolean): Promise<string> {
  const picture = new Image();
  picture.src = address;
  await picture.decode();
  // The browser turns the photo as its camera was held.
  const { naturalWidth, naturalHeight } = picture;
  const scale = Math.min(1, Math.sqrt(MOST_DOTS / (naturalWidth * naturalHeight)));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(naturalWidth * scale);
  canvas.height = Math.round(naturalHeight * scale);
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  const hasGaps = mayHaveGaps && dotsOf(context).some((dot) => dot >>> 24 < 255);
  return canvas.toDataURL(hasGaps ? 'image/png' : 'image/jpeg', 0.85);
}

/** Each with its opacity in the highest byte. */
const dotsOf = (context: CanvasRenderingContext2D) =>
  new Uint32Array(context.getImageData(0, 0, context.canvas.width, context.canvas.height).data.buffer);
