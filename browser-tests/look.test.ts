import { expect, test } from './harness/test';

/** Text and the ground that it stands on. */
const PAIRS = [
  ['--on-primary', '--primary-fill'],
  ['--primary-ink', '--surface'],
  ['--primary-ink', '--page'],
  ['--primary-ink', '--primary-tint-strong'],
] as const;

test('text stays readable on and in whatever colour a church chooses', async ({ page }) => {
  await page.goto('/gallery/look');
  await page.getByRole('heading', { name: 'Colours' }).waitFor();
  const weakest = await page.evaluate((pairs) => {
    const canvas = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    // A block with a colour of its own, as a form has one.
    const probe = document.body.appendChild(document.createElement('i'));
    const luminance = (name: string) => {
      probe.style.color = `var(${name})`;
      canvas.fillStyle = getComputedStyle(probe).color;
      canvas.fillRect(0, 0, 1, 1);
      const [red, green, blue] = [...canvas.getImageData(0, 0, 1, 1).data].map((byte) => {
        const part = byte / 255;
        return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
      });
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
    };
    const found: Record<string, number> = {};
    for (let hue = 0; hue < 360; hue += 30) {
      for (const saturation of [0, 50, 100]) {
        for (let lightness = 0; lightness <= 100; lightness += 10) {
          probe.setAttribute('style', `--primary-hex: any; --primary: hsl(${hue}, ${saturation}%, ${lightness}%)`);
          for (const [ink, ground] of pairs) {
            const [dark, light] = [luminance(ink), luminance(ground)].sort((one, other) => one - other);
            const name = `${ink} on ${ground}`;
            found[name] = Math.min(found[name] ?? Infinity, (light + 0.05) / (dark + 0.05));
          }
        }
      }
    }
    return found;
  }, PAIRS);
  for (const [pair, contrast] of Object.entries(weakest)) expect(contrast, pair).toBeGreaterThanOrEqual(4.5);
});
