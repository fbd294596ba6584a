// Gathers the icons that the program names into one file per style: generated/assets/icons/<style>.svg
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { BRANDS, DRAWINGS, ICONS, UNKNOWN_ICON } from '../src/app/shared/icon/icon-names.ts';

const root = fileURLToPath(new URL('..', import.meta.url));
const phosphor = (style) => (name) =>
  join('node_modules/@phosphor-icons/core/assets', style, `${name}${style === 'regular' ? '' : `-${style}`}.svg`);
const brand = (name) =>
  [`node_modules/simple-icons/icons/${name}.svg`, phosphor('fill')(`${name}-logo`)].find((file) => existsSync(join(root, file)));

const names = [...Object.values(ICONS), UNKNOWN_ICON];
const files = {
  regular: [names, phosphor('regular')],
  light: [names, phosphor('light')],
  fill: [names, phosphor('fill')],
  duotone: [names, phosphor('duotone')],
  brands: [Object.values(BRANDS), brand],
  own: [DRAWINGS, (name) => `src/app/shared/icon/drawings/${name}.svg`],
};

function symbol(name, file) {
  const [, attributes, content] = /<svg([^>]*)>(.*)<\/svg>/s.exec(readFileSync(join(root, file), 'utf8'));
  const viewBox = /viewBox="[^"]*"/.exec(attributes)[0];
  return `<symbol id="${name}" ${viewBox}>${content.replace(/<title>.*?<\/title>/, '').trim()}</symbol>`;
}

const target = join(root, 'generated/assets/icons');
mkdirSync(target, { recursive: true });
for (const [style, [used, fileOf]] of Object.entries(files)) {
  const symbols = [...new Set(used)].map((name) => symbol(name, fileOf(name)));
  writeFileSync(join(target, `${style}.svg`), `<svg xmlns="http://www.w3.org/2000/svg">${symbols.join('')}</svg>`);
}
