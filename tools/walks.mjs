// Which builds the walks through the browser need.
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { root } from './shell.mjs';

/**
 * The build that the walks of a file run on: the one that users get, unless the file plays a phone or opens the gallery.
 * Pictures need the development build, whose language can be changed without leaving the page.
 * @param {string} file
 * @returns {'production' | 'development' | 'phone'}
 */
export function buildFor(file) {
  const source = readFileSync(resolve(root, file), 'utf8');
  if (source.includes('installPhone')) return 'phone';
  return /['"`]\/gallery/.test(source) || process.env.PICTURES ? 'development' : 'production';
}

export const buildsFor = (files) => [...new Set(files.map(buildFor))];

/** Builds that `npm test` makes while walks run already. */
export const builtMeanwhile = process.env.BUILT_MEANWHILE?.split(',') ?? [];
